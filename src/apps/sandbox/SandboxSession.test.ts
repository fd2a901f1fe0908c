import { expect, test, vi } from 'vitest'
import type { SandboxEnvironment } from './SandboxEnvironment.ts'
import { startSandboxSession } from './startSandboxSession.ts'

const page = {
  bundle: 'app',
  bootstrapUrl: 'https://quenzo.example/boot.js',
  hostOrigin: 'https://quenzo.example',
}

/** A page whose frame does what the test says. */
function openPage() {
  const sent: { kind: string; [member: string]: unknown }[] = []
  let receive: Parameters<SandboxEnvironment['listen']>[0] = () => undefined
  let ids = 0
  const frame = {
    window: { postMessage: (message: (typeof sent)[number]) => sent.push(message) } as never,
    mount: vi.fn(),
    remove: vi.fn(),
  }
  const environment: SandboxEnvironment = {
    listen(onMessage) {
      receive = onMessage
      return () => undefined
    },
    randomId: () => `random-id-with-22-characters-${++ids}`,
    createFrame: () => frame,
  }
  const head = { protocol: 1, sessionId: 'random-id-with-22-characters-1' }
  const tell = (event: string, payload: unknown = null) =>
    receive({ source: frame.window, origin: 'null', data: { ...head, kind: 'event', event, payload } })
  return {
    environment,
    frame,
    sent,
    head,
    tell,
    fromApp: (message: object) => tell('runtime.message', { ...head, ...message }),
    async start() {
      const starting = startSandboxSession({ ...page, environment })
      tell('runtime.ready')
      tell('runtime.started')
      return starting
    },
  }
}

test('the program is sent once, and then commands, events and answers travel', async () => {
  const { start, sent, tell, fromApp, frame } = openPage()
  const session = await start()
  tell('runtime.ready')
  expect(sent).toMatchObject([{ kind: 'quenzo.bootstrap.start', bundle: 'app' }])

  const result = session.invoke({ name: 'beans' })
  const requestId = sent.at(-1)?.requestId
  fromApp({ kind: 'response', requestId: 'another-one', ok: true, result: 1 })
  fromApp({ kind: 'response', requestId, ok: true, result: 2 })
  expect(await result).toBe(2)

  const leaving = new AbortController()
  const cancelled = session.invoke(null, { signal: leaving.signal })
  leaving.abort()
  await expect(cancelled).rejects.toThrow('CANCELLED')
  expect(sent.at(-1)).toMatchObject({ kind: 'cancel', reason: 'cancelled' })

  const onEvent = vi.fn()
  session.onEvent(onEvent)
  fromApp({ kind: 'event', event: 'runtime.activated', payload: null })
  expect(onEvent).toHaveBeenCalledOnce()
  fromApp({ kind: 'request', requestId: 'request-1', method: 'entity.query', payload: {} })
  await vi.waitFor(() => expect(sent.at(-1)).toMatchObject({ error: { code: 'METHOD_NOT_FOUND' } }))

  const open = session.invoke(null)
  session.dispose('view-closed')
  await expect(open).rejects.toThrow('view-closed')
  await expect(session.invoke(null)).rejects.toThrow('RUNTIME_DISPOSED')
  expect(frame.remove).toHaveBeenCalledOnce()
})

test.each<[string, (page: ReturnType<typeof openPage>) => void, string]>([
  ['a second start', ({ tell }) => tell('runtime.started'), 'PROTOCOL_VIOLATION'],
  ['a crash', ({ tell }) => tell('runtime.error', { code: 'WORKER_CRASHED' }), 'WORKER_CRASHED'],
  [
    'an unknown error',
    ({ tell }) => tell('runtime.error', { code: 'BUNDLE_TOO_LARGE' }),
    'PROTOCOL_VIOLATION',
  ],
  [
    'a message of another session',
    ({ tell, head }) =>
      tell('runtime.message', {
        ...head,
        sessionId: 'another-session',
        kind: 'event',
        event: 'a.b',
        payload: 1,
      }),
    'PROTOCOL_VIOLATION',
  ],
  [
    'a flood',
    ({ tell }) => Array.from({ length: 200 }, () => tell('runtime.disposed')),
    'MESSAGE_RATE_EXCEEDED',
  ],
])('%s ends the App', async (_, act, code) => {
  const opened = openPage()
  const session = await opened.start()
  const onFault = vi.fn()
  session.onFault(onFault)
  const running = session.invoke(null)
  act(opened)
  await expect(running).rejects.toThrow(code)
  expect(onFault).toHaveBeenCalledOnce()
  expect(opened.frame.remove).toHaveBeenCalledOnce()
})

test('a start waits ten seconds, or until the caller leaves', async () => {
  vi.useFakeTimers()
  const silent = openPage()
  const starting = expect(startSandboxSession({ ...page, environment: silent.environment })).rejects.toThrow(
    'START_TIMEOUT',
  )
  vi.advanceTimersByTime(10_000)
  await starting
  expect(silent.frame.remove).toHaveBeenCalledOnce()
  vi.useRealTimers()

  const left = openPage()
  const signal = AbortSignal.abort(new Error('left'))
  await expect(startSandboxSession({ ...page, environment: left.environment, signal })).rejects.toThrow(
    'left',
  )
  expect(left.frame.mount).not.toHaveBeenCalled()
})
