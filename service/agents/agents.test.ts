import { randomUUID } from 'node:crypto'
import { once } from 'node:events'
import { expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { authenticatorCode } from '../testAuthenticator.ts'
import { startCallers } from '../testCallers.ts'
import { startService, type Visitor } from '../testService.ts'
import { endLostTurns } from './endLostTurns.ts'
import { TestKey } from './TestKey.ts'

const service = await startService()

interface Answer {
  error?: { json: { message: string } }
  result?: { data: { json: never } }
}

/** Returns what the procedure returns, or the message of its error. */
async function call(
  visitor: Visitor,
  procedure: string,
  input: object = {},
  isQuery = false,
): Promise<never> {
  const path = `/trpc/${procedure}`
  const query = `?input=${encodeURIComponent(JSON.stringify({ json: input }))}`
  const response = isQuery ? visitor.fetch(path + query) : visitor.post(path, { json: input })
  const { error, result }: Answer = await (await response).json()
  return error ? (error.json.message as never) : (result?.data.json as never)
}

const noProof = 'This computer could not prove who it is.'

async function challenge(visitor: Visitor, procedure: string, deviceId?: string): Promise<string> {
  const answer: { challenge: string } = await call(visitor, `desktopDevice.${procedure}`, { deviceId })
  return answer.challenge
}

async function enrol(visitor: Visitor, key: TestKey): Promise<string> {
  const signed = key.sign(await challenge(visitor, 'enrollmentChallenge'))
  return ((await call(visitor, 'desktopDevice.register', signed)) as { id: string }).id
}

interface Message {
  kind: string
  deviceOnline?: boolean
  code?: string
  turnId?: string
  payload: { input?: string; events?: { eventId: string; type: string; payload: object }[] }
}

/** A connection to the relay, with all that it has heard. */
async function connect(ticket: string) {
  const socket = new WebSocket(`${service.origin.replace('http', 'ws')}/connect`, [
    'quenzo-agent-v1',
    `ticket.${ticket}`,
  ])
  const heard: Message[] = []
  socket.on('message', (data) => heard.push(JSON.parse(String(data))))
  await once(socket, 'open')
  let sent = 0
  return {
    socket,
    heard,
    kinds: () => heard.map(({ kind }) => kind),
    events: () => heard.flatMap(({ payload }) => payload?.events ?? []),
    send(kind: string, payload: object, turn: object = {}) {
      const header = {
        ...{ protocolVersion: 1, messageId: randomUUID(), correlationId: randomUUID() },
        ...{ sessionId: randomUUID(), transportSequence: ++sent, ackSequence: 0 },
        createdAt: new Date().toISOString(),
        expiresAt: new Date(Date.now() + 120_000).toISOString(),
      }
      socket.send(JSON.stringify({ ...header, ...turn, kind, payload }))
    },
  }
}

async function connectDevice(visitor: Visitor, key: TestKey, deviceId: string) {
  const { signature, ...signed } = key.sign(await challenge(visitor, 'relayChallenge', deviceId))
  const proof = { deviceId, sessionId: randomUUID(), challenge: signed.challenge, signature }
  return connect(((await call(visitor, 'desktopDevice.deviceTicket', proof)) as { ticket: string }).ticket)
}

const askTicket = (visitor: Visitor, deviceId: string) =>
  call(visitor, 'desktopDevice.controllerTicket', {
    deviceId,
    sessionId: randomUUID(),
    controllerId: randomUUID(),
  }) as Promise<{ ticket: string }>

const connectController = async (visitor: Visitor, deviceId: string) =>
  connect((await askTicket(visitor, deviceId)).ticket)

async function startRemote(visitor: Visitor, deviceId: string, input = 'Hello') {
  const { id: conversationId }: { id: string } = await call(visitor, 'agentRun.createConversation')
  const turn = {
    ...{ conversationId, clientMessageId: randomUUID(), runtime: 'codex', input },
    executor: { kind: 'device', deviceId },
  }
  const { id: turnId }: { id: string } = await call(visitor, 'agentRun.start', turn)
  const keys = { conversationId, turnId, executorEpoch: 1 }
  return { turn, keys, start: { runtime: 'codex', executor: turn.executor, input } }
}

const event = (keys: object, sequence: number, type: string, payload: object, more: object = {}) => ({
  ...{ protocolVersion: 1, eventId: randomUUID(), ...keys, sequence, delivery: 'durable' },
  ...{ createdAt: new Date().toISOString(), visibility: 'user', type, payload, ...more },
})

const account = (name: string) => service.visitor().signUp(`${name}@example.com`)

/** Somebody with a computer that may be reached, and a phone. */
async function computerOf(name: string) {
  const [owner, key] = [await account(name), new TestKey('Study')]
  const deviceId = await enrol(owner, key)
  await call(owner, 'desktopDevice.setRemoteAccess', { deviceId, enabled: true })
  return { owner, key, deviceId }
}

test('a computer proves who it is, once for each challenge', async () => {
  const [owner, stranger] = [await account('ada'), await account('eve')]
  const key = new TestKey('Study')
  const register = (visitor: Visitor, signed: object) => call(visitor, 'desktopDevice.register', signed)

  const signed = key.sign(await challenge(owner, 'enrollmentChallenge'))
  const device: { id: string } = await register(owner, signed)
  expect(device).toMatchObject({ name: 'Study', remoteAccessEnabled: false, revokedAt: null })
  expect(await register(owner, signed)).toBe(noProof)
  expect(await register(stranger, key.sign(await challenge(owner, 'enrollmentChallenge')))).toBe(noProof)
  const { signature } = new TestKey('Other').sign(signed.challenge)
  const forged = { ...key.sign(await challenge(owner, 'enrollmentChallenge')), signature }
  expect(await register(owner, forged)).toBe(noProof)
  // The same key is the same computer.
  expect(await enrol(owner, key)).toBe(device.id)

  expect(await call(stranger, 'desktopDevice.relayChallenge', { deviceId: device.id })).toBe(
    'This computer does not exist.',
  )
  // A challenge for one purpose doesn't serve another.
  const local = key.sign(await challenge(owner, 'localRunChallenge', device.id))
  const proof = { challenge: local.challenge, signature: local.signature }
  const ticket = { deviceId: device.id, sessionId: randomUUID(), ...proof }
  expect(await call(owner, 'desktopDevice.deviceTicket', ticket)).toBe(noProof)
})

test('only the computer itself starts agents on it, until its owner allows more', async () => {
  const [owner, key] = [await account('bea'), new TestKey('Study')]
  const deviceId = await enrol(owner, key)
  const closed = 'Remote access to this computer is switched off.'
  expect(await askTicket(owner, deviceId)).toBe(closed)
  const { id: conversationId }: { id: string } = await call(owner, 'agentRun.createConversation', {
    title: 'A',
  })
  const turn = {
    ...{ conversationId, clientMessageId: randomUUID(), runtime: 'pi', input: 'Hello' },
    executor: { kind: 'device', deviceId },
  }
  expect(await call(owner, 'agentRun.start', turn)).toBe(closed)
  const { signature, ...signed } = key.sign(await challenge(owner, 'localRunChallenge', deviceId))
  const localProof = { challenge: signed.challenge, signature }
  const { id }: { id: string } = await call(owner, 'agentRun.start', { ...turn, localProof })
  expect(await call(owner, 'agentRun.start', { ...turn, localProof })).toBe(noProof)

  // What the agent reports becomes the answer.
  const keys = { conversationId, turnId: id, executorEpoch: 1 }
  const [first, second] = [{ itemId: randomUUID() }, { itemId: randomUUID() }]
  const text = (sequence: number, item: object, words: string, phase = 'final_answer') =>
    event(keys, sequence, 'assistant.text.snapshot', { text: words, final: true, phase }, item)
  const append = (...events: object[]) => call(owner, 'agentRun.append', { turnId: id, events })
  const output = { stream: 'stdout', text: 'x'.repeat(70_000), truncated: false }
  const command = event(keys, 4, 'command.output', output, { itemId: randomUUID() })
  await append(text(1, first, 'Lo'), text(2, second, 'there'), text(3, first, 'Hello'))
  await append(command)
  await append(command, text(5, { itemId: randomUUID() }, 'Looking', 'commentary'))
  // Tools may return much. A refusal would end the whole run.
  const found = { requestId: randomUUID(), toolName: 'search', result: Array(12_000).fill(1) }
  await append(event(keys, 6, 'tool.completed', found, { itemId: randomUUID() }))
  await append(event(keys, 7, 'turn.status', { status: 'completed' }))
  await append(event(keys, 8, 'turn.status', { status: 'cancelled' }))
  expect(await append(event({ ...keys, turnId: 'other' }, 9, 'turn.status', { status: 'running' }))).toBe(
    'the event belongs to another turn',
  )
  const stored: { messages: { agentEvents: { payload: object }[] }[] } = await call(
    owner,
    'conversation.get',
    { id: conversationId },
    true,
  )
  expect(stored).toMatchObject({
    agentRuntime: 'pi',
    agentDeviceId: deviceId,
    messages: [
      { id: `local-user-${id}`, parts: [{ text: 'Hello' }] },
      { id: `local-assistant-${id}`, parts: [{ text: 'Hello\n\nthere' }] },
    ],
  })
  const events = stored.messages[1]?.agentEvents ?? []
  expect(events).toHaveLength(7)
  expect(events[3]?.payload).toMatchObject({ text: 'x'.repeat(65_536) })
  expect(events[6]?.payload).toEqual({ status: 'completed' })

  const stranger = await account('eva')
  for (const [name, input] of [
    ['append', { turnId: id, events: [command] }],
    ['interrupt', { turnId: id }],
  ] as const) {
    expect(await call(stranger, `agentRun.${name}`, input)).toBe('This run does not exist.')
  }
})

test('a computer that connects twice, as a copied installation does, ends no run, and both serve', async () => {
  const { owner, key, deviceId } = await computerOf('mia')
  const first = await connectDevice(owner, key, deviceId)
  const phone = await connectController(owner, deviceId)
  const { start, keys } = await startRemote(owner, deviceId)
  phone.send('turn.start', start, keys)
  await vi.waitFor(() => expect(first.kinds()).toContain('turn.start'))

  const second = await connectDevice(owner, key, deviceId)
  first.send('event.batch', { events: [event(keys, 1, 'turn.status', { status: 'running' })] }, keys)
  await vi.waitFor(() => expect(phone.events()).toHaveLength(1))
  phone.send('turn.cancel', { reason: 'user_requested' }, keys)
  await vi.waitFor(() => expect(first.kinds()).toContain('turn.cancel'))

  for (const computer of [second, first]) {
    const next = await startRemote(owner, deviceId)
    phone.send('turn.start', next.start, next.keys)
    await vi.waitFor(() => expect(computer.heard.at(-1)?.turnId).toBe(next.keys.turnId))
    computer.socket.close()
    await once(computer.socket, 'close')
  }
})

test('a phone starts a run on the computer, follows it, and finds it again', async () => {
  const { owner, key, deviceId } = await computerOf('cleo')
  const phone = await connectController(owner, deviceId)
  await vi.waitFor(() => expect(phone.heard).toMatchObject([{ kind: 'relay.state', deviceOnline: false }]))
  const early = await startRemote(owner, deviceId)
  phone.send('turn.start', early.start, early.keys)
  await vi.waitFor(() => expect(phone.heard[1]).toMatchObject({ code: 'device_offline' }))

  const computer = await connectDevice(owner, key, deviceId)
  await vi.waitFor(() => expect(phone.heard[2]).toMatchObject({ kind: 'relay.state', deviceOnline: true }))
  computer.send('device.presence', { deviceId, state: 'online', activeTurns: 0 })
  await vi.waitFor(() => expect(phone.kinds()).toContain('device.presence'))

  const { start, keys, turn } = await startRemote(owner, deviceId)
  // A repeated request is the same turn, and a repeated command starts it once.
  expect(await call(owner, 'agentRun.start', turn)).toMatchObject({ id: keys.turnId })
  phone.send('turn.start', start, keys)
  phone.send('turn.start', start, keys)
  phone.send('turn.cancel', { reason: 'user_requested' }, keys)
  await vi.waitFor(() => expect(computer.kinds()).toContain('turn.cancel'))
  expect(computer.kinds().filter((kind) => kind === 'turn.start')).toHaveLength(1)

  // It comes twice, by the relay and by the log, and arrives once.
  const running = event(keys, 1, 'turn.status', { status: 'running' })
  const report = (...events: object[]) => call(owner, 'agentRun.append', { turnId: keys.turnId, events })
  computer.send('event.batch', { events: [running] }, keys)
  await vi.waitFor(() => expect(phone.events()).toHaveLength(1))
  await report(running)
  const warning = event(keys, 2, 'runtime.warning', { code: 'timeout', message: 'Slow' })
  await report(warning)
  await vi.waitFor(() => expect(phone.events()).toHaveLength(2))

  const again = await connectController(owner, deviceId)
  await vi.waitFor(() => expect(computer.kinds().filter((kind) => kind === 'relay.state')).toHaveLength(2))
  again.send('resume', { lastAckSequence: 0, lastDurableSequence: 0 })
  await vi.waitFor(() =>
    expect(again.events().map(({ eventId }) => eventId)).toEqual([running.eventId, warning.eventId]),
  )
  await call(owner, 'agentRun.interrupt', { turnId: keys.turnId })
  await vi.waitFor(() => expect(again.events()[2]?.payload).toEqual({ status: 'interrupted' }))
  const late = await connectController(owner, deviceId)
  late.send('resume', { lastAckSequence: 0, lastDurableSequence: 0 })
  await vi.waitFor(() => expect(late.events()).toHaveLength(1))

  await call(owner, 'desktopDevice.setRemoteAccess', { deviceId, enabled: false })
  await once(computer.socket, 'close')
  await vi.waitFor(() => expect(late.heard.at(-1)).toMatchObject({ deviceOnline: false }))
})

test('an agent answers behind its question, whatever was asked meanwhile', async () => {
  const { owner, deviceId } = await computerOf('rhea')
  const first = await startRemote(owner, deviceId, 'first')
  const second = { ...first.turn, clientMessageId: randomUUID(), input: 'second' }
  await call(owner, 'agentRun.start', second)
  const events = [event(first.keys, 1, 'turn.status', { status: 'running' })]
  await call(owner, 'agentRun.append', { turnId: first.keys.turnId, events })
  const { conversationId: id } = first.keys
  const { messages }: { messages: { role: string }[] } = await call(owner, 'conversation.get', { id }, true)
  expect(messages.map(({ role }) => role)).toEqual(['user', 'assistant', 'user'])
})

test('an agent ends with its conversation, for all who follow it, and others go on', async () => {
  const { owner, key, deviceId } = await computerOf('greta')
  const computer = await connectDevice(owner, key, deviceId)
  const phone = await connectController(owner, deviceId)
  const [deleted, other] = [await startRemote(owner, deviceId), await startRemote(owner, deviceId)]
  await call(owner, 'conversation.delete', { id: deleted.keys.conversationId })
  await vi.waitFor(() => expect(phone.events()).toMatchObject([{ payload: { status: 'interrupted' } }]))
  await vi.waitFor(() => expect(computer.kinds()).toContain('turn.cancel'))
  phone.send('turn.cancel', { reason: 'user_requested' }, deleted.keys)
  phone.send('turn.start', other.start, other.keys)
  await vi.waitFor(() => expect(computer.kinds()).toContain('turn.start'))
  expect(phone.kinds()).not.toContain('relay.error')
})

test('nobody else reaches a computer, and no browser that has signed out', async () => {
  const { owner, key, deviceId } = await computerOf('dora')
  const computer = await connectDevice(owner, key, deviceId)
  const other = await computerOf('emil')
  expect(await askTicket(other.owner, deviceId)).toBe('This computer does not exist.')

  const theirs = await connectController(other.owner, other.deviceId)
  const { start, keys } = await startRemote(owner, deviceId)
  theirs.send('turn.start', start, keys)
  await vi.waitFor(() => expect(theirs.heard.at(-1)).toMatchObject({ code: 'permission_denied' }))
  computer.send('event.batch', { events: [event(keys, 1, 'turn.status', { status: 'running' })] }, keys)

  const phone = await connectController(owner, deviceId)
  const { ticket } = await askTicket(owner, deviceId)
  await expect(connect(`${ticket}x`)).rejects.toThrow('401')
  await owner.post('/api/auth/sign-out', {})
  phone.send('turn.start', start, keys)
  await once(phone.socket, 'close')
  await expect(connect(ticket)).rejects.toThrow('401')
  expect(computer.kinds()).not.toContain('turn.start')
  expect(theirs.events()).toEqual([])
})

test('a phone that was signed out hears no more of what agents do', async () => {
  const { owner, deviceId } = await computerOf('gina')
  const thief = service.visitor()
  await thief.post('/api/auth/sign-in/email', { email: 'gina@example.com', password: 'correct horse' })
  const [lost, kept] = [await connectController(thief, deviceId), await connectController(owner, deviceId)]
  const { keys } = await startRemote(owner, deviceId)
  const append = (sequence: number) =>
    call(owner, 'agentRun.append', {
      turnId: keys.turnId,
      events: [event(keys, sequence, 'turn.status', { status: 'running' })],
    })
  await append(1)
  await vi.waitFor(() => expect(lost.events()).toHaveLength(1))
  await thief.post('/api/auth/sign-out', {})
  await append(2)
  await vi.waitFor(() => expect(kept.events()).toHaveLength(2))
  expect(lost.events()).toHaveLength(1)
})

test('a phone learns that a computer is out of reach once that was signed out, though it is still connected', async () => {
  const { owner, key, deviceId } = await computerOf('hana')
  const computer = await connectDevice(owner, key, deviceId)
  const phone = service.visitor()
  await phone.post('/api/auth/sign-in/email', { email: 'hana@example.com', password: 'correct horse' })
  const controller = await connectController(phone, deviceId)
  const isOnline = () => controller.heard.findLast(({ kind }) => kind === 'relay.state')?.deviceOnline
  await vi.waitFor(() => expect(isOnline()).toBe(true))

  // This gives its browser another session.
  const password = 'correct horse'
  const { totpURI } = await (await owner.post('/api/auth/two-factor/enable', { password })).json()
  await owner.post('/api/auth/two-factor/verify-totp', { code: authenticatorCode(totpURI) })
  computer.send('device.presence', { deviceId, state: 'online', activeTurns: 0 })
  await vi.waitFor(() => expect(controller.kinds()).toContain('device.presence'))

  await owner.post('/api/auth/sign-out', {})
  computer.send('device.presence', { deviceId, state: 'online', activeTurns: 0 })
  await vi.waitFor(() => expect(isOnline()).toBe(false))
})

test('the service stops though computers are connected', async () => {
  const { owner, key, deviceId } = await computerOf('finn')
  const computer = await connectDevice(owner, key, deviceId)
  await Promise.all([once(computer.socket, 'close'), service.restart()])
})

/** A run on somebody's computer, without a server. */
async function startRun() {
  const { as, database, relay } = startCallers()
  const [me, key] = [as('me'), new TestKey('Study')]
  const { challenge } = await me.desktopDevice.enrollmentChallenge()
  const { id: deviceId } = await me.desktopDevice.register(key.sign(challenge))
  await me.desktopDevice.setRemoteAccess({ deviceId, enabled: true })
  const { id: conversationId } = await me.agentRun.createConversation({})
  const clientMessageId = randomUUID()
  const executor = { kind: 'device' as const, deviceId }
  const run = { conversationId, clientMessageId, runtime: 'codex' as const, executor, input: 'Hello' }
  const { id: turnId } = await me.agentRun.start(run)
  const messages = async () => (await me.conversation.get({ id: conversationId })).messages
  return { me, run, database, relay, messages, keys: { conversationId, turnId, executorEpoch: 1 } }
}

const longText = (keys: object, sequence: number, text = 'x'.repeat(250_000)) =>
  event(keys, sequence, 'assistant.text.snapshot', { text, final: true }, { itemId: randomUUID() })

test('a run whose computer stays away for a minute is over', async () => {
  const { database, relay, messages } = await startRun()
  await endLostTurns({ database, relay }, Date.now() + 50_000)
  expect(await messages()).toHaveLength(1)
  await endLostTurns({ database, relay }, Date.now() + 61_000)
  expect((await messages())[1]?.agentEvents).toMatchObject([{ payload: { status: 'interrupted' } }])
})

test('a question that is sent again after its run was given up begins another one, and is there once', async () => {
  const { me, run, database, relay, messages, keys } = await startRun()
  expect(await me.agentRun.start(run)).toMatchObject({ id: keys.turnId })
  await endLostTurns({ database, relay }, Date.now() + 61_000)
  const { id } = await me.agentRun.start(run)
  expect(id).not.toBe(keys.turnId)
  expect(await messages()).toHaveLength(1)
})

test('a page that comes back gets what an agent has done since', async () => {
  const { me, keys } = await startRun()
  const { turnId, conversationId: id } = keys
  await me.agentRun.append({ turnId, events: [longText(keys, 1, 'I begin.')] })
  const { version } = await me.conversation.get({ id })
  expect((await me.conversation.get({ id, known: version })).messages).toEqual([])
  await me.agentRun.append({ turnId, events: [event(keys, 2, 'reasoning.summary', { text: 'Hm' })] })
  const [, answer] = (await me.conversation.get({ id, known: version })).messages
  expect(answer?.agentEvents).toHaveLength(2)
})

test('the answer of an endless run ends with its last words', async () => {
  const { me, messages, keys } = await startRun()
  const events = Array.from({ length: 30 }, (_, index) => longText(keys, index + 1))
  await me.agentRun.append({ turnId: keys.turnId, events })
  await me.agentRun.append({ turnId: keys.turnId, events: [longText(keys, 31, 'All done.')] })
  const [part] = (await messages())[1]?.parts ?? []
  const answer = part?.type === 'text' ? part.text : ''
  expect(answer.endsWith('x\n\nAll done.')).toBe(true)
  expect(answer.length).toBeLessThan(5_000_000)
})

test('a phone that was away gets all of a run that is larger than what may wait for it', async () => {
  const { owner, deviceId } = await computerOf('gwen')
  const { keys } = await startRemote(owner, deviceId)
  const report = (...events: object[]) => call(owner, 'agentRun.append', { turnId: keys.turnId, events })
  for (let from = 1; from < 240; from += 40) {
    await report(...Array.from({ length: 40 }, (_, index) => longText(keys, from + index)))
  }
  const phone = await connectController(owner, deviceId)
  phone.send('resume', { lastAckSequence: 0, lastDurableSequence: 0 })
  // On a busy machine, the run of the silent computer is over meanwhile, which is an event of its own.
  const texts = () => phone.events().filter(({ type }) => type === 'assistant.text.snapshot')
  await vi.waitFor(() => expect(texts()).toHaveLength(240), 60_000)
})

test('readers of a shared run see the answer that its owner sees, without the words on the way', async () => {
  const { me, database, keys } = await startRun()
  const command = { stream: 'stdout', text: 'my files', truncated: false }
  const events = [
    longText(keys, 1, 'I look into your diary.'),
    event(keys, 2, 'command.output', command, { itemId: randomUUID() }),
    longText(keys, 3, 'All done.'),
  ]
  await me.agentRun.append({ turnId: keys.turnId, events })
  await me.conversation.setShare({ id: keys.conversationId, shared: true })
  const share = await database.selectFrom('conversationShare').select('contentJson').executeTakeFirstOrThrow()
  const { messages }: { messages: object[] } = JSON.parse(share.contentJson)
  expect(messages[1]).toMatchObject({ parts: [{ text: 'All done.' }] })
})
