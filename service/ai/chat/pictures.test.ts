import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { sql } from 'kysely'
import sharp from 'sharp'
import { expect, onTestFinished, test, vi } from 'vitest'
import { clearAwayConversations } from '../../agents/deleteConversations.ts'
import { openDatabase } from '../../database/openDatabase.ts'
import { FileStore } from '../../files/FileStore.ts'
import { startService } from '../../testService.ts'
import { chunk, refuse, startModelServer } from '../testModelServer.ts'
import { ask, call, connect, get, question } from './testChat.ts'

const service = await startService({ hasDemoModel: true })

test('a picture reaches the model that can see, and no list of files, and goes an hour after its conversation, unless a note shows it', async () => {
  const ada = await service.visitor().signUp('picture@example.com')
  const url = `data:image/png;base64,${Buffer.from('pixels').toString('base64')}`
  const picture = { type: 'file' as const, mediaType: 'image/png', filename: 'a.png', url }
  const other = { ...picture, url: `data:image/webp;base64,${Buffer.from('others').toString('base64')}` }
  const asked = question('/echo', picture, { ...other, mediaType: 'image/webp', filename: 'b.webp' })
  const { text, conversationId } = await ask(ada, { messages: [asked] })
  expect(text).toContain('[a picture]')
  const { messages } = await get(ada, 'conversation.get', { id: conversationId })
  expect(await (await ada.fetch(messages[0].parts[1].url)).text()).toBe('pixels')
  expect((await get(ada, 'attachment.list', {})).items).toEqual([])
  const files = join(service.dataFolder, 'files')
  expect(readdirSync(files)).toContainEqual(expect.stringMatching(/png$/))
  const copied = messages[0].parts[2].url
  await call(ada, 'note.create', { content: `![b](${copied})`, type: 'QUENZ' })
  await call(ada, 'conversation.delete', { id: conversationId })
  const database = openDatabase(service.dataFolder)
  onTestFinished(() => database.destroy())
  const clearAway = () => clearAwayConversations(database, new FileStore(database, service.dataFolder))
  await clearAway()
  expect(readdirSync(files)).toContainEqual(expect.stringMatching(/png$/))
  vi.setSystemTime(Date.now() + 3_700_000)
  onTestFinished(() => void vi.useRealTimers())
  // As if the service ended meanwhile.
  const failure = sql`CREATE TRIGGER ending BEFORE DELETE ON file BEGIN SELECT RAISE(ABORT, 'ending'); END`
  await failure.execute(database)
  await expect(clearAway()).rejects.toThrow('ending')
  await sql`DROP TRIGGER ending`.execute(database)
  await clearAway()
  await expect.poll(() => readdirSync(files)).not.toContainEqual(expect.stringMatching(/png$/))
  expect(await (await ada.fetch(copied)).text()).toBe('others')
})

test('a model gets the newest pictures, each once, and reads which were too large', async () => {
  const server = await startModelServer((_, response) =>
    response
      .writeHead(200, { 'content-type': 'text/event-stream' })
      .end(`${chunk({ content: 'I see' })}data: [DONE]\n\n`),
  )
  const { user, modelId } = await connect(service, 'album@example.com', server.baseURL, {
    chat: true,
    vision: true,
  })
  const upload = async (megabytes: number) => {
    const form = new FormData()
    form.set('file', new File([new Uint8Array(megabytes * 1_000_000)], 'a.png', { type: 'image/png' }))
    return (await (await user.fetch('/api/file/upload', { method: 'POST', body: form })).json()).filePath
  }
  const files = await Promise.all([19, 18, 17, 21].map(upload))
  const [old, first, second, huge] = files.map((url) => ({
    ...{ type: 'file' as const, mediaType: 'image/png', filename: 'a.png' },
    url,
  }))
  if (!old || !first || !second || !huge) throw new Error('a picture is missing')
  const { conversationId } = await ask(user, { modelId, messages: [question('Before', old)] })
  const now = question('Now', ...Array(20).fill(first), second, huge)
  await ask(user, { modelId, conversationId, messages: [now] })
  const missing = '[A picture is missing here: it was too large for you to see.]'
  const picture = {
    type: 'image_url',
    image_url: { url: expect.stringMatching(/^data:image.png;base64,AAAA/) },
  }
  expect(server.requests.at(-1)?.messages.filter(({ role }) => role === 'user')).toEqual([
    { role: 'user', content: `Before\n\n${missing}` },
    { role: 'user', content: [{ type: 'text', text: `Now\n\n${missing}` }, picture, picture] },
  ])
})

test('a photo reaches a model without the place where it was taken', async () => {
  const server = await startModelServer((_, response) =>
    response.writeHead(200, { 'content-type': 'text/event-stream' }).end(chunk({ content: 'I see' })),
  )
  const capabilities = { chat: true, vision: true }
  const { user, modelId } = await connect(service, 'place@example.com', server.baseURL, capabilities)
  const photo = await sharp({ create: { width: 4, height: 2, channels: 3, background: 'tomato' } })
    .withExif({ IFD0: { ImageDescription: 'At home' } })
    .jpeg()
    .toBuffer()
  const url = `data:image/jpeg;base64,${photo.toString('base64')}`
  const picture = { type: 'file' as const, mediaType: 'image/jpeg', filename: 'a.jpg', url }
  await ask(user, { modelId, messages: [question('What is it?', picture)] })
  const [, sent = ''] = /base64,([^"]+)/.exec(JSON.stringify(server.requests[0]?.messages)) ?? []
  const read = Buffer.from(sent, 'base64')
  expect(photo.includes('At home')).toBe(true)
  expect([read.length, read.includes('At home')]).toEqual([photo.length, false])
})

test('a model that sees describes each picture once to one that does not', async () => {
  const server = await startModelServer(({ model }, response) =>
    response
      .writeHead(200, { 'content-type': 'text/event-stream' })
      .end(`${chunk({ content: model === 'seer' ? 'A ferry at night' : 'I see' })}data: [DONE]\n\n`),
  )
  const { user, modelId, connectionId } = await connect(service, 'blind@example.com', server.baseURL, {
    chat: true,
  })
  const seer = { connectionId, modelKey: 'seer', name: 'Seer', capabilities: { vision: true } }
  await call(user, 'aiKey.setDiscoveredModel', { ...seer, feature: 'vision' })
  const url = `data:image/png;base64,${Buffer.from('pixels').toString('base64')}`
  const picture = { type: 'file' as const, mediaType: 'image/png', filename: 'a.png', url }
  const { conversationId } = await ask(user, { modelId, messages: [question('What is it?', picture)] })
  await ask(user, { conversationId, modelId, messages: [question('And now?')] })
  expect(server.requests.filter(({ model }) => model === 'seer')).toHaveLength(1)
  const read = server.requests
    .filter(({ model }) => model === 'm')
    .map(({ messages }) => messages[1]?.content)
  expect(read).toEqual([
    expect.stringContaining('A ferry at night'),
    expect.stringContaining('A ferry at night'),
  ])
})

test.each(['sees', 'has them described'])(
  'after a picture that is refused, a model that %s answers the next question',
  async (way) => {
    const server = await startModelServer(({ messages }, response) => {
      if (JSON.stringify(messages).includes('image_url')) return refuse(response, 400, 'No such format')
      response.writeHead(200, { 'content-type': 'text/event-stream' }).end(chunk({ content: 'Hi' }))
    })
    const capabilities = { chat: true, tools: true, vision: way === 'sees' }
    const email = `${way.length}@example.com`
    const { user, modelId, connectionId } = await connect(service, email, server.baseURL, capabilities)
    const seer = { connectionId, modelKey: 'seer', name: 'Seer', capabilities: { vision: true } }
    await call(user, 'aiKey.setDiscoveredModel', { ...seer, feature: 'vision' })
    const url = `data:image/png;base64,${Buffer.from('pixels').toString('base64')}`
    const picture = { type: 'file' as const, mediaType: 'image/png', filename: 'a.png', url }
    const refused = await ask(user, { modelId, messages: [question('What is it?', picture)] })
    expect(refused.body).toContain('No such format')
    const { conversationId } = refused
    const { text } = await ask(user, { conversationId, modelId, messages: [question('Hello?')] })
    expect(text).toBe('Hi')
    const { messages, tools } = server.requests.at(-1) ?? {}
    expect(messages?.at(-1)?.content).toContain('[A picture is missing here: it could not be read.]')
    expect(tools, 'only the picture was refused').toBeDefined()
  },
)
