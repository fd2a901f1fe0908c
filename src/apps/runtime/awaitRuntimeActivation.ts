import { isObject } from '../../contracts/isObject.ts'
import { startDeadline } from '../sandbox/deadline.ts'
import type { SandboxSession } from '../sandbox/SandboxSession.ts'

export interface RuntimeActivation {
  locale: string
  direction: 'ltr' | 'rtl'
  /** The App's texts in this language. */
  messages: Readonly<Record<string, string>>
  /** The record to show first. */
  launchEntityId?: string
}

type ActivatedSession = Partial<Pick<SandboxSession, 'emit' | 'onEvent' | 'onFault'>>

/** Sends the texts to a started App, and waits until it is ready for commands. */
export async function awaitRuntimeActivation(
  session: ActivatedSession,
  activation: RuntimeActivation,
  timeoutMs = 10_000,
): Promise<void> {
  if (!session.emit || !session.onEvent) throw new Error('ACTIVATION_PROTOCOL_UNAVAILABLE')
  const { promise, resolve, reject } = Promise.withResolvers<void>()
  const stopEvents = session.onEvent(({ event, payload }) => {
    if (event === 'runtime.activated') resolve()
    if (event !== 'runtime.activationfailed') return
    const code = isObject(payload) ? payload.code : undefined
    reject(new Error(typeof code === 'string' ? code : 'ACTIVATION_FAILED'))
  })
  // Don't wait for the timeout if the App crashes.
  const stopFaults = session.onFault?.(reject)
  const stopTimer = startDeadline(timeoutMs, () => reject(new Error('ACTIVATION_TIMEOUT')))
  try {
    session.emit('runtime.activate', activation)
    await promise
  } finally {
    stopTimer()
    stopEvents()
    stopFaults?.()
  }
}
