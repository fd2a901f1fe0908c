import { expect, test, vi } from 'vitest'
import type { RuntimeFault } from '../sandbox/runtimeErrors.ts'
import type { AppEvent } from '../sandbox/SandboxSession.ts'
import { awaitRuntimeActivation } from './awaitRuntimeActivation.ts'

const activation = { locale: 'en', direction: 'ltr', messages: {} } as const

test.each<[string, unknown, string | undefined]>([
  ['runtime.activated', null, undefined],
  ['runtime.activationfailed', { code: 'NO_BEANS' }, 'NO_BEANS'],
  ['runtime.activationfailed', { code: 7 }, 'ACTIVATION_FAILED'],
])('an App that answers %s with %j is refused: %s', async (event, payload, code) => {
  const stop = vi.fn()
  const ready = awaitRuntimeActivation(
    {
      emit: vi.fn(),
      onEvent(listener) {
        const head = { protocol: 1, sessionId: 'session-1', kind: 'event' } as const
        queueMicrotask(() => listener({ ...head, event, payload } satisfies AppEvent))
        return stop
      },
    },
    activation,
  )
  if (code) await expect(ready).rejects.toThrow(code)
  else await ready
  expect(stop).toHaveBeenCalledOnce()
})

test('a silent App is waited for, but not one that has crashed', async () => {
  const fault = new Error('WORKER_CRASHED') as RuntimeFault
  const silent = { emit: vi.fn(), onEvent: () => vi.fn() }
  await expect(awaitRuntimeActivation(silent, activation, 5)).rejects.toThrow('ACTIVATION_TIMEOUT')
  const onFault = (listener: (fault: RuntimeFault) => void) => {
    queueMicrotask(() => listener(fault))
    return () => undefined
  }
  await expect(awaitRuntimeActivation({ ...silent, onFault }, activation)).rejects.toThrow('WORKER_CRASHED')
  await expect(awaitRuntimeActivation({}, activation)).rejects.toThrow('ACTIVATION_PROTOCOL_UNAVAILABLE')
})
