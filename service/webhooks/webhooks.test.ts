/*
 * Runs a service beside a small HTTP listener and checks which events reach it. The listener
 * collects the bodies in `received`. Because the service does not wait for its webhook, the test
 * polls for the new length after each reported change before it makes the next, which keeps the
 * order certain.
 */
import { once } from 'node:events'
import { createServer } from 'node:http'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { json } from 'node:stream/consumers'
import { afterAll, expect, test } from 'vitest'
import { startService, type Visitor } from '../testService.ts'

const service = await startService()
const received: { event: string; note: Record<string, unknown> }[] = []
const listener = createServer(async (request, response) => {
  received.push((await json(request)) as (typeof received)[number])
  response.end()
}).listen(0)
// Port 0 lets the system choose, so the address is known only from here on.
await once(listener, 'listening')
afterAll(() => void listener.close())
const address = listener.address()
const endpoint = `http://localhost:${typeof address === 'object' && address?.port}/hook`

async function call(visitor: Visitor, procedure: string, input: object) {
  const { result, error } = await (await visitor.post(`/trpc/${procedure}`, { json: input })).json()
  return error ? error.json.message : result.data.json
}

test('what happens to the notes of an administrator reaches their webhook', async () => {
  const [admin, other] = await Promise.all([
    service.visitor().signUp('admin@example.com'),
    service.visitor().signUp('other@example.com'),
  ])
  // The role is written straight into the service's database file, through a second connection.
  const database = new DatabaseSync(join(service.dataFolder, 'quenzo.sqlite'))
  database.exec("UPDATE user SET role = 'superadmin' WHERE email = 'admin@example.com'")
  database.close()
  expect(await call(admin, 'config.set', { key: 'webhookEndpoint', value: 'ftp://x' })).toMatch(/HTTPS/)
  for (const user of [admin, other])
    await call(user, 'config.set', { key: 'webhookEndpoint', value: endpoint })

  // Both have stored the same endpoint, so only the role keeps this note out. If it were reported,
  // the final comparison would show an extra entry.
  await call(other, 'note.create', { content: 'Not reported' })
  const { id } = await call(admin, 'note.create', { content: 'One' })
  await expect.poll(() => received).toHaveLength(1)
  // Gives the note a password for the last check. Sharing itself appears in no event.
  await call(admin, 'note.shareNote', { id, password: '123456' })
  await call(admin, 'note.update', { id, baseVersion: 1, content: 'Two' })
  await expect.poll(() => received).toHaveLength(2)
  await call(admin, 'comment.createThread', { noteId: id, scope: 'NOTE', content: 'Hm' })
  await expect.poll(() => received).toHaveLength(3)
  await call(admin, 'note.trash', { id })
  await expect.poll(() => received).toHaveLength(4)
  // The event of a comment carries the note it belongs to, not the comment's own text.
  expect(received.map(({ event, note }) => [event, note.id, note.content])).toEqual([
    ['note.created', id, 'One'],
    ['note.updated', id, 'Two'],
    ['comment.created', id, 'Two'],
    ['note.trashed', id, 'Two'],
  ])
  // Searches everything received, so the password would be found under any key.
  expect(JSON.stringify(received)).not.toContain('123456')
})
