import { expect, test } from 'vitest'
import type { LegacyNote } from '../../../src/contracts/notes/legacyNote.ts'
import { isForeignNote } from '../../../src/notes/card/isForeignNote.ts'
import { openDatabase } from '../../database/openDatabase.ts'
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
    { content: 'A walk in town', type: 0, account: { name: 'bob@example.com' } },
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

test('a list for other sites has 20 MB of texts, and the beginnings of all others', async () => {
  const { owner, publish } = await blogger('long')
  for (let count = 0; count < 4; count++) await publish('long')
  const database = openDatabase(service.dataFolder)
  const content = '喵'.repeat(1_900_000)
  await database.updateTable('note').set({ content }).where('content', '=', 'long').execute()
  await database.destroy()
  const lengthsOf = (notes: LegacyNote[]) => notes.map(({ content }) => content.length)
  const answer = await service.visitor().post('/api/v1/note/public-list', { size: 4 }, fromElsewhere)
  expect(lengthsOf(await answer.json())).toEqual([1_900_000, 1_900_000, 1_900_000, 1000])
  expect(lengthsOf(await query(owner, 'hub.notes', { size: 4 }))).toEqual(Array(4).fill(1_900_000))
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
