import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { DevConnection } from './DevConnection.ts'
import { appId, sessionId, testSnapshot } from './testSnapshot.ts'

/** The tools' end of each socket that the client has opened. */
class FarSocket extends EventTarget {
  static readonly OPEN = 1
  static opened: FarSocket[] = []
  readyState = 0
  readonly heard: { kind: string; sequence?: number; reason?: string }[] = []

  constructor() {
    super()
    FarSocket.opened.push(this)
  }

  accept() {
    this.readyState = FarSocket.OPEN
    this.dispatchEvent(new Event('open'))
  }

  send(text: string) {
    this.heard.push(JSON.parse(text))
  }

  say(message: unknown) {
    const data = typeof message === 'string' ? message : JSON.stringify(message)
    this.dispatchEvent(new MessageEvent('message', { data }))
  }

  close() {
    this.readyState = 3
    this.dispatchEvent(new Event('close'))
  }

  /** The client's decisions. */
  get answers() {
    return this.heard
      .filter(({ kind }) => kind === 'ack')
      .map(({ sequence, reason }) => `${sequence} ${reason}`)
  }
}

const network = { permissions: { required: ['network:http'] }, network: { domains: ['example.org'] } }

/** Starts a build. Tests make it slow, or let it fail. */
let start: () => Promise<unknown>
let runs: string[]
let connection: DevConnection

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  vi.stubGlobal('WebSocket', FarSocket)
  FarSocket.opened = []
  runs = []
  start = async () => undefined
  const pairing = { transport: 'ws://127.0.0.1:4000/', sessionId, pairingToken: 'x'.repeat(32), appId }
  connection = new DevConnection({
    pairing,
    onState: () => undefined,
    async activate({ sequence }) {
      await start()
      runs.push(`start ${sequence}`)
      return { dispose: async (reason) => void runs.push(`end ${sequence} ${reason}`) }
    },
  })
  connection.connect()
  FarSocket.opened[0]?.accept()
})

afterEach(() => vi.useRealTimers())

const far = () => FarSocket.opened.at(-1) as FarSocket

async function send(snapshot: ReturnType<typeof testSnapshot>) {
  const before = far().answers.length
  far().say(snapshot)
  await vi.waitFor(() => expect(far().answers.length).toBe(before + 1))
  return far().answers.at(-1)
}

test('a build that asks for more waits for consent, and the one before runs on', async () => {
  expect(await send(testSnapshot(1))).toBe('1 accepted')
  expect(await send(testSnapshot(2, network))).toBe('2 permission-review')
  expect(connection.state).toMatchObject({
    status: 'paired',
    active: { sequence: 1 },
    pending: { sequence: 2 },
    permissionExpansion: { capabilities: ['network:http'], domains: ['example.org'] },
  })
  await connection.confirmPermissionExpansion()
  expect(connection.state).toMatchObject({ status: 'ready', active: { sequence: 2 } })
  expect(connection.state.pending).toBeUndefined()
  // Fewer permissions need no consent.
  expect(await send(testSnapshot(3, { permissions: { required: [] } }))).toBe('3 accepted')
  expect(runs).toEqual([
    'start 1',
    'start 2',
    'end 1 dev-snapshot-replaced',
    'start 3',
    'end 2 dev-snapshot-replaced',
  ])
})

test('what is wrong, old or fails leaves the build before as it is', async () => {
  await send(testSnapshot(4))
  expect(await send(testSnapshot(4))).toBe('4 stale')
  expect(await send(testSnapshot(5, {}, { digest: `sha256:${'0'.repeat(64)}` }))).toBe('5 invalid')
  expect(connection.state).toMatchObject({ status: 'failed', diagnostics: [{ code: 'INVALID' }] })
  start = () => Promise.reject(new Error('START_TIMEOUT'))
  expect(await send(testSnapshot(6))).toBe('6 activation-failed')
  expect(connection.state.diagnostics[0]?.message).toBe(
    'Sandbox activation failed (START_TIMEOUT). Quenzo kept the last valid development snapshot.',
  )
  far().say('nonsense')
  far().say({ ...testSnapshot(7), sessionId: 'another-session' })
  expect(connection.state.active?.sequence).toBe(4)
  expect(runs).toEqual(['start 4'])
})

test('builds start in the order in which they came', async () => {
  const { promise, resolve } = Promise.withResolvers()
  // The first takes longer, and would replace the second.
  start = vi.fn().mockReturnValueOnce(promise).mockResolvedValue(undefined)
  far().say(testSnapshot(1))
  far().say(testSnapshot(2))
  await vi.waitFor(() => expect(start).toHaveBeenCalled())
  resolve(undefined)
  await vi.waitFor(() => expect(far().answers).toEqual(['1 accepted', '2 accepted']))
  expect(connection.state.active?.sequence).toBe(2)
})

test('a lost connection ends the build, and comes back by itself until the developer leaves', async () => {
  const { promise, resolve } = Promise.withResolvers()
  start = vi.fn(() => promise)
  far().say(testSnapshot(1))
  await vi.waitFor(() => expect(start).toHaveBeenCalled())
  far().close()
  expect(connection.state).toEqual({ status: 'disconnected', diagnostics: [] })
  vi.advanceTimersByTime(750)
  expect(FarSocket.opened).toHaveLength(2)
  // The build that was starting must be ended, and must not become the active one.
  resolve(undefined)
  await vi.waitFor(() => expect(runs).toContain('end 1 dev-session-ended'))
  expect(connection.state.active).toBeUndefined()
  far().accept()
  expect(await send(testSnapshot(1))).toBe('1 accepted')

  await connection.disconnect()
  vi.advanceTimersByTime(10_000)
  expect(FarSocket.opened).toHaveLength(2)
  expect(runs.at(-1)).toBe('end 1 dev-session-ended')
})

test('an address that the browser refuses is reported, and ends nothing else', async () => {
  await connection.disconnect()
  vi.stubGlobal('WebSocket', () => {
    throw new DOMException('The port is not allowed', 'SecurityError')
  })
  connection.connect()
  expect(connection.state).toMatchObject({ status: 'failed', diagnostics: [{ code: 'TRANSPORT_ERROR' }] })
})
