import { expect, test } from 'vitest'
import { parseRpcEnvelope } from './rpcEnvelope.ts'

const head = { protocol: 1, sessionId: 'session-1' }
const request = { ...head, kind: 'request', requestId: 'request-1', method: 'entity.create', payload: null }
const response = { ...head, kind: 'response', requestId: 'request-1' }
const failure = { code: 'TIMEOUT', message: 'Late', retryable: true }

test.each<[object, boolean]>([
  [request, true],
  [{ ...request, extra: 1 }, false],
  [{ ...request, payload: undefined }, false],
  [{ ...request, requestId: 'short-1' }, false],
  [{ ...request, method: 'entity.Create' }, false],
  [{ ...request, method: 'entity' }, false],
  [{ ...head, kind: 'cancel', requestId: 'request-1' }, true],
  [{ ...head, kind: 'cancel', requestId: 'request-1', reason: '' }, false],
  [{ ...response, ok: true, result: null }, true],
  [{ ...response, ok: true }, false],
  [{ ...response, ok: false, error: failure }, true],
  [{ ...response, ok: false, error: { ...failure, code: 'OTHER' } }, false],
  [{ ...head, kind: 'event', event: 'ui.event', payload: {} }, true],
])('%j is a message: %s', (envelope, isValid) => {
  const parse = () => parseRpcEnvelope(envelope)
  if (isValid) expect(parse()).toEqual(envelope)
  else expect(parse).toThrow()
})

test('a message has at most 256 KiB of UTF-8', () => {
  const text = (payload: string) => JSON.stringify({ ...request, payload })
  const room = 262_144 - text('').length
  expect(parseRpcEnvelope(text('x'.repeat(room)))).toMatchObject({ kind: 'request' })
  expect(() => parseRpcEnvelope(text('x'.repeat(room + 1)))).toThrow('exceeds the 262144 byte limit')
  expect(() => parseRpcEnvelope(text('豆'.repeat(room / 3 + 1)))).toThrow('exceeds the 262144 byte limit')
})
