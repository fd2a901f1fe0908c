import { randomUUID } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { connect } from 'node:net'
import { join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { strToU8 } from 'fflate'
import { sql } from 'kysely'
import { afterAll, expect, test } from 'vitest'
import { TestKey } from './agents/TestKey.ts'
import { chunk, startModelServer } from './ai/testModelServer.ts'
import { listed } from './database/listed.ts'
import { openDatabase } from './database/openDatabase.ts'
import { importArchive } from './imports/testImports.ts'
import { copyNote } from './testCopies.ts'
import { type ServiceProcess, startProcess } from './testProcess.ts'
import { Visitor } from './testService.ts'

/**
 * Seconds that others wait at most for a note, whatever somebody else asks for. Only the work of the service's main thread
 * counts: on a busy machine, everybody waits. The same work then also takes up to three times as long; what these requests
 * once did took ten seconds and more.
 */
const patience = 6

/** Milliseconds for each test. On a busy machine, the same work takes many times as long. */
const timeout = 600_000

/** Megabytes. The service takes 200 when it starts. */
const mostMemory = 1000

interface Hostile {
  who: 'a stranger' | 'a member'
  asks: string
  /** Ends when the request has done what it can. `visitor` has an account if `who` is a member. */
  ask: (visitor: Visitor, dataFolder: string) => Promise<unknown>
}

/** Requests that once ended the service, or left everybody without an answer. */
const hostileRequests: Hostile[] = [
  {
    who: 'a member',
    asks: 'to note down 22 reports of 10 MB from an agent, and reads them',
    async ask(visitor, dataFolder) {
      const key = new TestKey('Study')
      const { challenge } = await call(visitor, 'desktopDevice.enrollmentChallenge', {})
      const { id: deviceId } = await call(visitor, 'desktopDevice.register', key.sign(challenge))
      await call(visitor, 'desktopDevice.setRemoteAccess', { deviceId, enabled: true })
      const { id: conversationId } = await call(visitor, 'agentRun.createConversation', {})
      const executor = { kind: 'device', deviceId }
      const run = { conversationId, clientMessageId: randomUUID(), runtime: 'codex', executor, input: 'a' }
      const { id: turnId } = await call(visitor, 'agentRun.start', run)
      const of = { protocolVersion: 1, conversationId, turnId, executorEpoch: 1, visibility: 'user' }
      const text = { text: 'x'.repeat(250_000), final: true }
      let sequence = 0
      const report = () => ({
        ...of,
        ...{ eventId: randomUUID(), itemId: randomUUID(), sequence: ++sequence, delivery: 'durable' },
        ...{ createdAt: new Date().toISOString(), type: 'assistant.text.snapshot', payload: text },
      })
      const append = () =>
        call(visitor, 'agentRun.append', { turnId, events: Array.from({ length: 40 }, report) })
      await append()
      const database = openDatabase(dataFolder)
      await sql`INSERT INTO agentEvent (turnId, eventId, sequence, type, eventJson)
        SELECT turnId, eventId || key, sequence, type, eventJson
        FROM agentEvent JOIN ${listed(Array(20).fill(''))} WHERE turnId = ${turnId}`.execute(database)
      await database.destroy()
      await append()
      const input = encodeURIComponent(JSON.stringify({ json: { id: conversationId } }))
      await (await visitor.fetch(`/trpc/conversation.get?input=${input}`)).text()
    },
  },
  {
    who: 'a stranger',
    asks: 'with a set that has a member at place four billion',
    async ask(visitor) {
      const values = { slug: ['set', { 4294967294: ['undefined'] }] }
      const input = JSON.stringify({ json: { slug: [] }, meta: { values, v: 1 } })
      const answer = await visitor.fetch(`/trpc/blog.home?input=${encodeURIComponent(input)}`)
      expect(answer.status).toBe(400)
    },
  },
  {
    who: 'a stranger',
    asks: 'for an account at an address of slashes',
    async ask(visitor) {
      expect((await visitor.fetch(`/api/auth/${'/'.repeat(100_000)}x`)).status).toBe(413)
    },
  },
  {
    who: 'a stranger',
    asks: 'with half a million parameters, in the address or a form',
    async ask(visitor) {
      const body = '&a'.repeat(450_000)
      expect((await visitor.fetch(`/api/auth/get-session?${body}`)).status).toBe(400)
      expect((await visitor.fetch('/oauth/device/code', { method: 'POST', body })).status).toBe(400)
    },
  },
  {
    who: 'a stranger',
    asks: 'half a million times in one connection, and reads no answer',
    ask: (visitor) => sendUnread(visitor, 'GET /api/none HTTP/1.1\r\nhost: a\r\n\r\n'.repeat(500_000)),
  },
  {
    who: 'a member',
    asks: 'for the thumbnail of a picture of 2 KB with 144 million pixels',
    async ask(visitor) {
      const picture = new Uint8Array(readFileSync(join(import.meta.dirname, 'files', 'oneColour.avif')))
      const path = await upload(visitor, new File([picture], 'photo.avif', { type: 'image/avif' }))
      const shown = await visitor.fetch(`${path}?thumbnail=true`)
      expect(shown.headers.get('content-type')).toBe('image/avif')
    },
  },
  {
    who: 'a member',
    asks: 'for a long note 400 times in one packet, and reads no answer',
    async ask(visitor) {
      const id = await writeNote(visitor, 'x'.repeat(2_000_000))
      const { shareEncryptedUrl } = await call(visitor, 'note.shareNote', { id, isCancel: false })
      const input = JSON.stringify({ json: { shareEncryptedUrl } })
      const head = [
        'POST /trpc/note.publicDetail HTTP/1.1',
        'host: localhost',
        `content-length: ${input.length}`,
      ]
      const request = [...head, 'content-type: application/json', '', input].join('\r\n')
      await sendUnread(visitor, request.repeat(400))
    },
  },
  {
    who: 'a member',
    asks: 'about one large picture 60 times in a question',
    async ask(visitor) {
      const picture = new File([new Uint8Array(19_000_000)], 'a.png', { type: 'image/png' })
      const url = await upload(visitor, picture)
      const part = { type: 'file', mediaType: 'image/png', filename: 'a.png', url }
      const messages = [{ id: 'u', role: 'user', parts: Array(60).fill(part) }]
      expect(await (await visitor.post('/api/chat', { messages })).text()).toContain('[DONE]')
    },
  },
  {
    who: 'a member',
    asks: 'for 40 long notes, five times at once',
    async ask(visitor, dataFolder) {
      await writeNotes(visitor, dataFolder, 'word '.repeat(390_000), 40)
      const input = encodeURIComponent(JSON.stringify({ json: { query: 'word', limit: 50 } }))
      const search = async () => (await visitor.fetch(`/trpc/search.notes?input=${input}`)).text()
      await Promise.all(Array.from({ length: 5 }, search))
    },
  },
  {
    who: 'a member',
    asks: 'for a thousand words in 8 long notes',
    async ask(visitor, dataFolder) {
      const words = Array.from({ length: 1000 }, (_, index) => `w${index}`).join(' ')
      await writeNotes(visitor, dataFolder, `${'x'.repeat(1_990_000)} ${words}`, 8)
      const input = encodeURIComponent(JSON.stringify({ json: { query: words, limit: 5 } }))
      const answer = await visitor.fetch(`/trpc/search.notes?input=${input}`)
      expect(await answer.text()).toContain('takes too long')
    },
  },
  {
    who: 'a member',
    asks: 'for 40 long posts full of comments, five times at once',
    async ask(visitor, dataFolder) {
      await publish(visitor, await writeNotes(visitor, dataFolder, 'word <!-- a --> '.repeat(120_000), 40))
      const list = async (searchText: string) =>
        (await visitor.post('/api/v1/note/public-list', { size: 100, searchText })).text()
      await Promise.all(['', '', '', 'word', 'word'].map(list))
    },
  },
  {
    who: 'a member',
    asks: '200 times at once for a word that 8 long notes lack',
    async ask(visitor, dataFolder) {
      await writeNotes(visitor, dataFolder, 'word '.repeat(390_000), 8)
      const input = encodeURIComponent(JSON.stringify({ json: { query: 'missing', limit: 5 } }))
      const search = async () => (await visitor.fetch(`/trpc/search.notes?input=${input}`)).text()
      await Promise.all(Array.from({ length: 200 }, search))
    },
  },
  {
    who: 'a member',
    asks: 'for 8 posts with a heading of a megabyte and 100,000 tags',
    async ask(visitor, dataFolder) {
      const tags = Array.from({ length: 100_000 }, (_, index) => `#${index.toString(36)}`)
      await publish(
        visitor,
        await writeNotes(visitor, dataFolder, `# ${'word '.repeat(200_000)}\n\n${tags.join(' ')}`, 8),
      )
      const list = await visitor.post('/api/v1/note/public-list', { size: 100, searchText: '' })
      // Others may have published long posts before.
      expect((await list.text()).length).toBeLessThan(2_000_000)
    },
  },
  {
    who: 'a member',
    asks: 'for 100 comments of a megabyte on a note',
    async ask(visitor) {
      const noteId = await writeNote(visitor, 'a')
      const comment = { noteId, scope: 'NOTE', content: 'a', contentRich: 'x'.repeat(990_000) }
      const write = () => call(visitor, 'comment.createThread', comment)
      const answers = await Promise.allSettled(Array.from({ length: 100 }, write))
      expect(answers.filter(({ status }) => status === 'fulfilled')).toHaveLength(5)
    },
  },
  {
    who: 'a member',
    asks: 'to import 120 notes that name one record of 9 MB, and properties without end',
    async ask(visitor) {
      const comment = JSON.stringify({ quenzo: 1, details: 'details/a.json' })
      const notes = Array.from({ length: 120 }, (_, index) => [`${index}.md`, [strToU8('a'), { comment }]])
      const record = strToU8(JSON.stringify({ quenzo: 1, a: 'x'.repeat(9_000_000) }))
      const archive = { ...Object.fromEntries(notes), 'details/a.json': record }
      expect(await importArchive(visitor, 'QUENZO', archive)).toMatchObject({
        errorCode: 'IMPORT_INCOMPLETE',
      })
      const endless = { 'a.md': strToU8(`---\na: b\n${']:\n'.repeat(80)}`) }
      expect(await importArchive(visitor, 'GENERIC', endless)).toMatchObject({ status: 'COMPLETED' })
    },
  },
  {
    who: 'a member',
    asks: 'to keep settings, comments and questions of 30 MB',
    async ask(visitor) {
      const long = 'x'.repeat(30_000_000)
      const noteId = await writeNote(visitor, 'a')
      const comment = { noteId, scope: 'NOTE', content: 'a', contentRich: long }
      const messages = [{ id: 'u', role: 'user', parts: [{ type: 'text', text: long }] }]
      const setting = { key: 'long', value: long }
      await expect(call(visitor, 'config.set', setting)).rejects.toThrow('too long')
      await expect(call(visitor, 'comment.createThread', comment)).rejects.toThrow('at most 1,000,000')
      expect((await visitor.post('/api/chat', { messages })).status).toBe(413)
    },
  },
  {
    who: 'a member',
    asks: 'to save lists of millions of wrong members, in one call and in a hundred',
    async ask(visitor) {
      const call = (count: number) => ({ json: { content: 'a', references: Array(count).fill(1) } })
      expect((await visitor.post('/trpc/note.create', call(5_000_000))).status).toBe(400)
      const path = `/trpc/${Array(100).fill('note.create')}?batch=1`
      await (await visitor.post(path, { ...Array(100).fill(call(49_000)) })).text()
    },
  },
  {
    who: 'a member',
    asks: 'to save a note with 3,900 long tags in tags',
    async ask(visitor) {
      const tags = Array.from({ length: 3900 }, (_, index) => `#${index}${'/a'.repeat(248)}`)
      await writeNote(visitor, tags.join(' '))
    },
  },
  {
    who: 'a member',
    asks: 'to save a letter with two million accents, and two million signs that stand for a phrase each',
    async ask(visitor) {
      await writeNote(visitor, `a${'\u0301'.repeat(900_000)}${'\u0316'.repeat(900_000)}`)
      await writeNote(visitor, '\uFDFA'.repeat(1_999_000))
    },
  },
  {
    who: 'a member',
    asks: 'a question of a million dots, and the model calls tool four billion',
    async ask(visitor) {
      const tool = { index: 4_294_967_294, id: 'a', function: { name: 'search', arguments: '{}' } }
      const server = await startModelServer((_, response) => response.end(chunk({ tool_calls: [tool] })))
      const baseURL = `${server.baseURL}${'/'.repeat(300_000)}`
      const { connections } = await call(visitor, 'aiKey.upsert', { provider: 'custom', key: 'a', baseURL })
      const model = { connectionId: connections[0].id, modelKey: 'm', name: 'M' }
      await call(visitor, 'aiKey.upsertModel', { ...model, capabilities: { chat: true, tools: true } })
      const parts = [{ type: 'text', text: `${'.'.repeat(1_000_000)}a` }]
      await (await visitor.post('/api/chat', { messages: [{ id: 'u', role: 'user', parts }] })).text()
    },
  },
  {
    who: 'a member',
    asks: 'for the title of a song with a million tags',
    async ask(visitor) {
      const tag = Buffer.from('TXXX\0\0\0\u0004\0\0\u0003a\0b')
      const size = Buffer.from([21, 14, 7, 0].map((shift) => ((tag.length * 1_000_000) >> shift) & 0x7f))
      const song = Buffer.concat([
        Buffer.from('ID3\u0004\0\0'),
        size,
        Buffer.alloc(tag.length * 1_000_000, tag),
      ])
      const filePath = await upload(visitor, new File([song], 'a.mp3', { type: 'audio/mpeg' }))
      const input = encodeURIComponent(JSON.stringify({ json: { filePath } }))
      const title = () => visitor.fetch(`/trpc/public.musicMetadata?input=${input}`)
      await Promise.all(Array.from({ length: 10 }, title))
    },
  },
]

/** Sends requests whose answers nobody reads, and gives the service some time for them. */
async function sendUnread(visitor: Visitor, requests: string) {
  const socket = connect(Number(new URL(visitor.origin).port), '127.0.0.1')
  socket.on('error', () => {})
  socket.write(requests)
  await setTimeout(2000)
  socket.destroy()
}

async function call(visitor: Visitor, procedure: string, input: object) {
  const answer = await (await visitor.post(`/trpc/${procedure}`, { json: input })).json()
  if (answer.error) throw new Error(answer.error.json.message)
  return answer.result.data.json
}

const writeNote = async (visitor: Visitor, content: string): Promise<string> =>
  (await call(visitor, 'note.create', { content })).id

/** Writes the same note many times. Returns the ids. */
async function writeNotes(visitor: Visitor, dataFolder: string, content: string, count: number) {
  const id = await writeNote(visitor, content)
  const database = openDatabase(dataFolder)
  const copies = await copyNote(database, id, count - 1)
  await database.destroy()
  return [id, ...copies]
}

/** Shows notes in a new blog. */
async function publish(visitor: Visitor, ids: string[]) {
  const look = { title: 'A', description: '', theme: 'paper', colorMode: 'light', links: [] }
  const flags = { enabled: true, showAvatar: true, showName: true, commentsEnabled: true }
  const username = randomUUID().slice(0, 8)
  await call(visitor, 'blog.update', {
    ...look,
    ...flags,
    username,
    hidePoweredBy: false,
    customDomain: null,
  })
  for (const id of ids) await call(visitor, 'note.setProfilePublication', { id, published: true })
}

async function upload(visitor: Visitor, file: File): Promise<string> {
  const form = new FormData()
  form.set('file', file)
  return (await (await visitor.fetch('/api/file/upload', { method: 'POST', body: form })).json()).filePath
}

const started = new Set<ServiceProcess>()
afterAll(() => Promise.all(Array.from(started, (service) => service.end())))

/** Services that have come through a test, for the next ones: to start one takes seconds. */
const idle: ServiceProcess[] = []

test.concurrent.each(hostileRequests)(
  'others get notes while $who asks $asks',
  { timeout },
  async ({ who, ask }) => {
    const service = idle.pop() ?? (await startProcess())
    started.add(service)
    const signUp = () => new Visitor(service.origin).signUp(`${randomUUID()}@example.com`)
    const reader = await signUp()
    const id = await writeNote(reader, 'Still here')
    const visitor = who === 'a member' ? await signUp() : new Visitor(service.origin)

    let isOver = false
    async function readMeanwhile() {
      do {
        const input = encodeURIComponent(JSON.stringify({ json: { id } }))
        const before = service.workingTime()
        const answer = await reader.fetch(`/trpc/note.get?input=${input}`)
        expect(await answer.text()).toContain('Still here')
        expect(service.workingTime() - before).toBeLessThan(patience)
        await setTimeout(100)
      } while (!isOver)
    }
    const asking = ask(visitor, service.dataFolder).finally(() => {
      isOver = true
    })
    await Promise.all([asking, readMeanwhile()])
    expect(service.peakMemory()).toBeLessThan(mostMemory)
    idle.push(service)
  },
)
