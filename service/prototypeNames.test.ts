import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { expect, test } from 'vitest'
import { startService, type Visitor } from './testService.ts'

const service = await startService()

/** As text: written as an object, `__proto__` would not be a member. */
const objectWith = (name: string) => `{"${name}":{"deep":[{"${name}":1}]}}`

async function call(user: Visitor, procedure: string, json: string) {
  const headers = { 'content-type': 'application/json' }
  const body = `{"0":{"json":${json}}}`
  const response = await user.fetch(`/trpc/${procedure}?batch=1`, { method: 'POST', headers, body })
  return { status: response.status, data: (await response.json())[0]?.result?.data.json }
}

async function readAll(user: Visitor) {
  const read = async (procedure: string, input = '{}') => {
    const address = `/trpc/${procedure}?batch=1&input=${encodeURIComponent(`{"0":{"json":${input}}}`)}`
    const response = await user.fetch(address)
    expect([procedure, response.status]).toEqual([procedure, 200])
    return (await response.json())[0].result.data.json
  }
  const [{ items }, settings, tags] = await Promise.all([
    read('note.list'),
    read('config.get'),
    read('tag.tree'),
  ])
  for (const { id } of items) await read('note.history', `{"id":"${id}"}`)
  return { notes: items, settings, tags }
}

const unsendable = ['constructor', 'prototype', '__proto__']

test.each([...unsendable, 'toString'])(
  'whatever is named "%s", all of the account can be read',
  async (name) => {
    const user = await service.visitor().signUp(`${name}@example.com`)
    const form = new FormData()
    form.set(name, name)
    form.set('file', new File([name], name))
    const file = await (await user.fetch('/api/file/upload', { method: 'POST', body: form })).json()

    const note = { content: `${name} #tag`, title: name, attachmentIds: [file.id] }
    const { id } = (await call(user, 'note.create', JSON.stringify(note))).data
    const [{ id: tagId }] = (await readAll(user)).tags
    const writes = [
      await call(user, 'config.set', `{"key":"${name}","value":1}`),
      await call(user, 'config.set', `{"key":"look","value":${objectWith(name)}}`),
      await call(user, 'note.update', `{"id":"${id}","baseVersion":1,"metadata":${objectWith(name)}}`),
    ]
    await call(user, 'tag.setIcon', JSON.stringify({ id: tagId, icon: name }))
    await call(user, 'tag.rename', JSON.stringify({ id: tagId, newName: name }))

    const { notes, settings, tags } = await readAll(user)
    expect(notes).toMatchObject([{ title: name, tagPaths: [name], attachments: [{ name }] }])
    expect(tags).toMatchObject([{ name, icon: name }])
    const values = [settings[name], settings.look, notes[0].metadata]
    if (unsendable.includes(name)) {
      expect(writes[0]?.status).toBe(400)
      expect(JSON.stringify(values)).not.toContain(name)
    } else expect(values).toEqual([1, JSON.parse(objectWith(name)), JSON.parse(objectWith(name))])
  },
)

test('a value of thousands of lists in each other is refused, and the settings stay readable', async () => {
  const user = await service.visitor().signUp('deep@example.com')
  const nested = (levels: number) => `{"key":"deep","value":${'['.repeat(levels)}${']'.repeat(levels)}}`
  expect((await call(user, 'config.set', nested(2700))).status).toBe(400)
  expect((await call(user, 'config.set', nested(100))).status).toBe(200)
  expect((await readAll(user)).settings.deep).toHaveLength(1)
})

test('what an older version stored under such names no longer hides the rest', async () => {
  const user = await service.visitor().signUp('older@example.com')
  const { id } = (await call(user, 'note.create', '{"content":"kept"}')).data
  await call(user, 'config.set', '{"key":"theme","value":"dark"}')
  const database = new DatabaseSync(join(service.dataFolder, 'quenzo.sqlite'))
  const copy = database.prepare(
    `INSERT INTO config SELECT ownerId, ?, ? FROM config WHERE key = 'theme' AND ownerId =
     (SELECT ownerId FROM note WHERE id = ?)`,
  )
  for (const name of unsendable) {
    copy.run(name, '1', id)
    copy.run(`about ${name}`, `{"${name}":1,"size":2}`, id)
    const metadata = `{"${name}":{},"cover":{"${name}":1,"url":"/x"}}`
    database.prepare('UPDATE note SET metadataJson = ? WHERE id = ?').run(metadata, id)

    const { notes, settings } = await readAll(user)
    expect(notes).toMatchObject([{ content: 'kept', metadata: { cover: { url: '/x' } } }])
    expect(settings).toMatchObject({ theme: 'dark', [`about ${name}`]: { size: 2 } })
  }
  database.close()
})
