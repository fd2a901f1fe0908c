import { expect, test, vi } from 'vitest'
import { RpcHandlerError, RpcServer } from './RpcServer.ts'

const head = { protocol: 1, sessionId: 'session-1' }
const request = (method: string, requestId = 'request-1') => ({
  ...head,
  kind: 'request',
  requestId,
  method,
  payload: { name: 'beans' },
})

const answerOf = async (answer: ReturnType<RpcServer['handle']>) => {
  const envelope = await answer
  if (envelope?.kind !== 'response') return undefined
  return envelope.ok ? envelope.result : envelope.error.code
}

test('each request gets one answer, and learns nothing of what went wrong', async () => {
  const server = new RpcServer({
    'entity.create': (payload) => payload,
    'entity.fail': () => Promise.reject(new Error('secret')),
    'entity.busy': () => Promise.reject(new RpcHandlerError('RATE_LIMITED')),
    'entity.large': () => 'x'.repeat(250_000),
    'entity.nothing': () => undefined,
  })
  const ask = (method: string) => answerOf(server.handle(request(method)))
  expect(await ask('entity.create')).toEqual({ name: 'beans' })
  expect(await ask('entity.fail')).toBe('INTERNAL')
  expect(await ask('entity.busy')).toBe('RATE_LIMITED')
  expect(await ask('entity.large')).toBe('INTERNAL')
  expect(await ask('entity.nothing')).toBe('INTERNAL')
  expect(await ask('entity.unknown')).toBe('METHOD_NOT_FOUND')
  expect(await server.handle({ ...head, kind: 'event', event: 'a.b', payload: null })).toBeUndefined()
  await expect(server.handle({ ...head, kind: 'request' })).rejects.toThrow()
})

test('requests have a time, a number, and an end by the App', async () => {
  vi.useFakeTimers()
  const server = new RpcServer({ 'entity.wait': () => new Promise(() => undefined) }, { maxInFlight: 2 })
  const ask = (id: string) => answerOf(server.handle(request('entity.wait', id)))
  const [first, second] = [ask('request-1'), ask('request-2')]
  expect(await ask('request-1')).toBe('DUPLICATE_REQUEST')
  expect(await ask('request-3')).toBe('RATE_LIMITED')
  await server.handle({ ...head, kind: 'cancel', requestId: 'request-1' })
  expect(await first).toBe('CANCELLED')
  vi.advanceTimersByTime(15_000)
  expect(await second).toBe('TIMEOUT')
  expect(server.inFlightCount).toBe(0)
  vi.useRealTimers()
})
