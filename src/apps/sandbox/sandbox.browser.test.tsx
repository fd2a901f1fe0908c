import { afterEach, expect, test } from 'vitest'
import { RpcServer } from '../runtime/RpcServer.ts'
import { startSandboxSession } from './startSandboxSession.ts'

const { origin } = window.location
const start = (bundle: string, broker?: RpcServer) =>
  startSandboxSession({ bundle, broker, hostOrigin: origin, bootstrapUrl: `${origin}/sandbox-bootstrap.js` })

/** Answers each command with what this expression gives for `message`, the request. */
const answering = (expression: string) => `
  addEventListener('message', async ({ data: message }) => {
    if (message.kind !== 'request') return
    const { protocol, sessionId, requestId } = message
    const result = await (${expression})
    postMessage({ protocol, kind: 'response', sessionId, requestId, ok: true, result })
  })`

afterEach(() => expect(document.querySelector('iframe')).toBeNull())

test('an App answers commands, and reaches neither the network nor the page', async () => {
  const reach = `{
    name: message.payload.name,
    network: await fetch('${origin}').then(() => 'open', () => 'closed'),
    script: (() => { try { importScripts('${origin}/sandbox-bootstrap.js'); return 'open' } catch { return 'closed' } })(),
    storage: await (async () => { try { return (await indexedDB.databases(), 'open') } catch { return 'closed' } })(),
    origin: self.origin,
  }`
  const session = await start(answering(reach))
  expect(await session.invoke({ name: 'beans' })).toEqual({
    name: 'beans',
    network: 'closed',
    script: 'closed',
    storage: 'closed',
    origin: 'null',
  })
  session.dispose('view-closed')
})

test('an App asks its host, and sees no pings', async () => {
  const ask = `new Promise((resolve) => {
    addEventListener('message', ({ data }) => resolve(data.result ?? data))
    postMessage({ ...message, requestId: 'from-the-app', method: 'entity.query', payload: { typeKey: 'bean' } })
  })`
  const session = await start(answering(ask), new RpcServer({ 'entity.query': (payload) => ({ payload }) }))
  expect(await session.invoke(null)).toEqual({ payload: { typeKey: 'bean' } })
  session.dispose('view-closed')
})

test.each([
  ['throws', 'throw new Error()', 'WORKER_CRASHED'],
  ['never pauses', 'for (;;);', 'WORKER_UNRESPONSIVE'],
  ['floods the page', 'for (let i = 0; i < 300; i++) postMessage(1)', 'INVALID_WORKER_MESSAGE'],
])('an App that %s is ended, and the page goes on', async (_, bundle, code) => {
  await expect(start(bundle)).rejects.toThrow(code)
})

test('an App cannot flood the page with answers to pings that nobody sent', async () => {
  const pong = `{ kind: 'quenzo.supervisor.pong', nonce: undefined }`
  const session = await start(answering(`Array.from({ length: 300 }, () => postMessage(${pong})).length`))
  await expect(session.invoke(null)).rejects.toThrow('INVALID_WORKER_MESSAGE')
})
