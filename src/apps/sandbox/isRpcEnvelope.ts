import { RPC_PROTOCOL } from '../../contracts/apps/runtimeLimits.ts'
import { isObject } from '../../contracts/isObject.ts'

type Members = Record<string, unknown>

/** Whether an object has exactly these members. */
export const hasExactly = (value: Members, ...names: string[]) =>
  Object.keys(value).sort().join() === names.sort().join()

const matches = (value: unknown, pattern: RegExp) => typeof value === 'string' && pattern.test(value)
const isText = (value: unknown, most: number) =>
  typeof value === 'string' && value.length >= 1 && value.length <= most

const identifier = /^[\w.:-]{8,128}$/
const methodName = /^(?=.{3,128}$)[a-z][a-z\d]*(?:\.[a-z][a-z\d]*)+$/
const errorCode = /^(?:CANCELLED|DUPLICATE_REQUEST|INTERNAL|METHOD_NOT_FOUND|RATE_LIMITED|TIMEOUT)$/

function isRpcError(error: unknown): boolean {
  if (!isObject(error)) return false
  const optional = 'retryable' in error ? ['retryable'] : []
  return (
    hasExactly(error, 'code', 'message', ...optional) &&
    matches(error.code, errorCode) &&
    isText(error.message, 240) &&
    (optional.length === 0 || typeof error.retryable === 'boolean')
  )
}

/**
 * Validates a message by the same rules as `parseRpcEnvelope`. Written without the validation library, which would
 * otherwise load with every App.
 */
export function isRpcEnvelope(value: unknown, sessionId: string): value is Members {
  if (!isObject(value) || value.protocol !== RPC_PROTOCOL || value.sessionId !== sessionId) return false
  const head = ['protocol', 'kind', 'sessionId']
  if (value.kind === 'event') {
    return hasExactly(value, ...head, 'event', 'payload') && matches(value.event, methodName)
  }
  if (!matches(value.requestId, identifier)) return false
  head.push('requestId')
  if (value.kind === 'request') {
    return hasExactly(value, ...head, 'method', 'payload') && matches(value.method, methodName)
  }
  if (value.kind === 'cancel') {
    if (!('reason' in value)) return hasExactly(value, ...head)
    return hasExactly(value, ...head, 'reason') && isText(value.reason, 160)
  }
  if (value.kind !== 'response') return false
  return value.ok === true
    ? hasExactly(value, ...head, 'ok', 'result')
    : value.ok === false && hasExactly(value, ...head, 'ok', 'error') && isRpcError(value.error)
}
