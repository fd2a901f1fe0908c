/** Codes of errors that end a runtime. */
export const faultCodes = [
  'START_TIMEOUT',
  'INVOCATION_TIMEOUT',
  'PROTOCOL_VIOLATION',
  'MESSAGE_RATE_EXCEEDED',
  'WORKER_CRASHED',
  'WORKER_UNRESPONSIVE',
  'INVALID_WORKER_MESSAGE',
] as const

export type FaultCode = (typeof faultCodes)[number]

/** An error that ends the runtime. */
export class RuntimeFault extends Error {
  override readonly name = 'RuntimeFault'
  readonly code: FaultCode

  constructor(code: FaultCode) {
    super(code)
    this.code = code
  }
}

/** An error of a single call. The runtime continues. */
export class RuntimeInvocationError extends Error {
  override readonly name = 'RuntimeInvocationError'
  readonly code: string

  constructor(code: string, message = code) {
    super(message)
    this.code = code
  }
}
