import { expect, test } from 'vitest'
import type { LegacyNote } from '../../../src/contracts/notes/legacyNote.ts'
import { isForeignNote } from '../../../src/notes/card/isForeignNote.ts'
import { startService, type Visitor } from '../../testService.ts'

const service = await startService()

async function call(visitor: Visitor, procedure: string, input: object) {
  const answer = await (await visitor.post(`/trpc/${procedure}`, { json: input })).json()
  return answer.error ? answer.error.json.message : answer.result.data.json
}

async function query(visitor: Visitor, procedure: string, input?: object) {
  const parameters = new URLSearchParams({ input: JSON.stringify({ json: input }) })
  return (await (await visitor.fetch(`/trpc/${procedure}?${parameters}`)).json()).result.data.json
}

/** A user with a public blog. */
async function blogger(username: string, changes = {}) {
  const owner = await service.visitor().signUp(`${username}@example.com`)
  const settings = await query(owner, 'blog.settings')
  await call(owner, 'blog.update', { ...settings, username, enabled: true, ...changes })
  const publish = async (content: string) => {
    const { id } = await call(owner, 'note.create', { content })
    return call(owner, 'note.setProfilePublication', { id, published: true })
  }
  return { owner, publish }
}

const fromElsewhere = { origin: 'https://other.example' }

test('other sites read the posts of public blogs, and nothing else', async () => {
  const ann = await blogger('ann', { showName: false, showAvatar: false })
  const bob = await blogger('bob')
  await ann.publish('A walk by the sea')
  await bob.publish('A walk in town')
  await call(bob.owner, 'note.create', { content: 'A secret walk' })

  const list = async (input: object): Promise<LegacyNote[]> => {
    const answer = await service.visitor().post('/api/v1/note/public-list', input, fromElsewhere)
    expect(answer.headers.get('access-control-allow-origin')).toBe('*')
    expect(answer.headers.get('access-control-allow-credentials')).toBeNull()
    return answer.json()
  }
  const notes = await list({ page: 1, size: 30 })
  expect(notes).toMatchObject([
    { content: 'A walk in town', type: 0, account: { name: 'bob' } },
    { content: 'A walk by the sea', account: null },
  ])
  expect(JSON.stringify(notes)).not.toContain('ann@')
  expect(await list({ page: 2, size: 1 })).toMatchObject([{ content: 'A walk by the sea' }])
  expect(await list({ searchText: 'TOWN' })).toMatchObject([{ content: 'A walk in town' }])

  // Their writers get notes that they can edit.
  const [own, foreign] = await query(bob.owner, 'hub.notes', {})
  expect(own.id).not.toBe(notes[0]?.id)
  expect(foreign).toMatchObject({ id: notes[1]?.id, account: null })
  expect([own, foreign].map((note) => isForeignNote(note, own.accountId))).toEqual([false, true])
})

test('a list has the beginnings of long texts by others, without what their pages hide', async () => {
  const { owner, publish } = await blogger('long')
  const secrets = `---\ntitle: ${'secret '.repeat(4000)}\n---\n`
  await publish(`${secrets}Shown <!-- one --> ${'word '.repeat(3000)}<!-- ${'secret '.repeat(3000)} --> end`)
  const answer = await service.visitor().post('/api/v1/note/public-list', { size: 1 }, fromElsewhere)
  const [{ content }] = await answer.json()
  expect(content).toMatch(/^Shown <!----> (word )+\n\n\[…\]\(\/share\/[\w-]+\)$/)
  // Their writers edit them.
  expect((await query(owner, 'hub.notes', { size: 1 }))[0].content).toMatch(/^---[\s\S]* end$/)
})

test('people follow sites by any address of theirs', async () => {
  const reader = await service.visitor().signUp('cid@example.com')
  for (const siteUrl of ['notes.example/@ann', 'https://notes.example', 'http://localhost:4000/hub'])
    expect(await call(reader, 'hub.follow', { siteUrl })).toBe(true)
  for (const siteUrl of ['', 'javascript:alert(1)', 'file:///etc/passwd'])
    expect(await call(reader, 'hub.follow', { siteUrl })).toBe('This is not the address of a site.')
  expect(await query(reader, 'hub.followedSites')).toMatchObject([
    { siteName: 'notes.example', siteUrl: 'https://notes.example' },
    { siteUrl: 'http://localhost:4000' },
  ])
  await call(reader, 'hub.unfollow', { siteUrl: 'https://notes.example' })
  expect(await query(reader, 'hub.followedSites')).toHaveLength(1)
})
