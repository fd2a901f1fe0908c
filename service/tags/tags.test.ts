import { expect, test } from 'vitest'
import { startCallers } from '../testCallers.ts'

const { as } = startCallers()
let people = 0
const newcomer = () => as(`person ${++people}`)
type Caller = ReturnType<typeof newcomer>

async function idOf(api: Caller, path: string): Promise<string> {
  const tag = (await api.tag.tree()).find((row) => row.path === path)
  if (!tag) throw new Error(`No tag ${path}`)
  return tag.id
}

const pathsOf = async (api: Caller) => (await api.tag.tree()).map(({ path }) => path)

test('the tree holds the tags of all notes outside the trash and their parents, in their order', async () => {
  const api = newcomer()
  await api.note.create({ content: '#work/plan/10 #work/plan/9 #zoo #home' })
  const archived = await api.note.create({ content: '#old' })
  await api.note.archive({ id: archived.id })
  const trashed = await api.note.create({ content: '#gone/for/now #work' })
  await api.tag.setIcon({ id: await idOf(api, 'gone/for'), icon: '🎯' })
  await api.note.trash({ id: trashed.id })

  const plan = ['work', 'work/plan', 'work/plan/9', 'work/plan/10']
  expect(await pathsOf(api)).toEqual(['home', 'old', ...plan, 'zoo'])
  await api.tag.reorder({ ids: [await idOf(api, 'zoo'), await idOf(api, 'work')] })
  expect(await pathsOf(api)).toEqual(['zoo', ...plan, 'home', 'old'])

  await api.note.restore({ id: trashed.id })
  expect((await api.tag.tree()).find(({ path }) => path === 'gone/for')).toMatchObject({
    name: 'for',
    icon: '🎯',
  })
})

test('as many tags as people have can be sorted', async () => {
  const api = newcomer()
  await api.note.create({ content: Array.from({ length: 501 }, (_, index) => `#tag${index}`).join(' ') })
  const ids = (await api.tag.tree()).map(({ id }) => id).toReversed()
  await api.tag.reorder({ ids })
  expect((await api.tag.tree()).map(({ id }) => id)).toEqual(ids)
})

test('a new name reaches the texts of all notes, and all tags below', async () => {
  const api = newcomer()
  const neighbour = newcomer()
  const theirs = await neighbour.note.create({ content: '#area/work' })
  const note = await api.note.create({
    content: 'See **#area/work/plan**, #area/work `#area/work` #area/workshop',
  })
  const trashed = await api.note.create({ content: '#area/work' })
  await api.note.trash({ id: trashed.id })

  const id = await idOf(api, 'area/work')
  await api.tag.setIcon({ id, icon: '💼' })
  await api.tag.rename({ id, newName: 'my_job_' })
  expect(await api.note.get({ id: note.id })).toMatchObject({
    content: 'See **#area/my_job\\_/plan**, #area/my_job\\_ `#area/work` #area/workshop',
    tagPaths: ['area/my_job_/plan', 'area/my_job_', 'area/workshop'],
    updatedAt: note.updatedAt,
    version: 2,
  })
  expect(await api.note.history({ id: note.id })).toMatchObject([{ version: 1, content: note.content }])
  expect((await api.note.get({ id: trashed.id })).tagPaths).toEqual(['area/my_job_'])
  expect(await pathsOf(api)).toEqual(['area', 'area/my_job_', 'area/my_job_/plan', 'area/workshop'])
  expect(await api.tag.tree()).toContainEqual(expect.objectContaining({ id, icon: '💼' }))
  expect(await neighbour.note.get({ id: theirs.id })).toEqual(theirs)
})

test('a name that is taken joins the two tags, with the icon and the place of either', async () => {
  const api = newcomer()
  const note = await api.note.create({ content: '#job/a #work/a #work/b' })
  await api.tag.setIcon({ id: await idOf(api, 'job'), icon: '💼' })
  await api.tag.setIcon({ id: await idOf(api, 'work/a'), icon: '📚' })
  await api.note.create({ content: '#home' })
  await api.tag.reorder({ ids: [await idOf(api, 'work')] })
  await api.tag.rename({ id: await idOf(api, 'work'), newName: 'job' })
  expect((await api.note.get({ id: note.id })).tagPaths).toEqual(['job/a', 'job/b'])
  expect(await api.tag.tree()).toMatchObject([
    { path: 'job', icon: '💼' },
    { path: 'job/a', icon: '📚' },
    { path: 'job/b', icon: null },
    { path: 'home' },
  ])
})

test('a note that had both of two joined tags has one, and keeps its sentences', async () => {
  const api = newcomer()
  const { id } = await api.note.create({ content: 'My #Family and #family\n\n#Family #home #family #home' })
  await api.tag.rename({ id: await idOf(api, 'Family'), newName: 'family' })
  expect((await api.note.get({ id })).content).toBe('My #family and #family\n\n#family #home #home')
})

test.each(['my garden', 'node.js', '#a', 'a=b', '。', 'x'.repeat(255)])(
  'the name %s is refused',
  async (newName) => {
    const api = newcomer()
    const { id, content } = await api.note.create({ content: `#a/${'b'.repeat(300)}` })
    await expect(api.tag.rename({ id: await idOf(api, 'a'), newName })).rejects.toThrow(
      /^(A tag can't|This name) /,
    )
    expect((await api.note.get({ id })).content).toBe(content)
  },
)

test('a deleted tag leaves its words, and comes back without its icon', async () => {
  const api = newcomer()
  const note = await api.note.create({ content: '#a_b/c and #a_b, #axb/c `#a_b`' })
  const id = await idOf(api, 'a_b')
  await api.tag.setIcon({ id, icon: '📁' })
  await api.tag.delete({ id })
  expect(await api.note.get({ id: note.id })).toMatchObject({
    content: 'a_b/c and a_b, #axb/c `#a_b`',
    tagPaths: ['axb/c'],
    updatedAt: note.updatedAt,
    historyCount: 1,
  })
  expect(await pathsOf(api)).toEqual(['axb', 'axb/c'])
  await expect(api.tag.delete({ id })).rejects.toMatchObject({ code: 'NOT_FOUND' })
  await expect(api.tag.setIcon({ id, icon: null })).rejects.toMatchObject({ code: 'NOT_FOUND' })
})
