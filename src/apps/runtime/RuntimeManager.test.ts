import { expect, test, vi } from 'vitest'
import type { RuntimeInvocation } from '../../contracts/apps/appContribution.ts'
import { RuntimeFault } from '../sandbox/runtimeErrors.ts'
import { RuntimeManager, type RuntimeManagerOptions, type RuntimeSession } from './RuntimeManager.ts'

const invocation: RuntimeInvocation = {
  installationId: 'beans',
  appId: 'org.example.beans',
  releaseId: 'first',
  target: 'web',
  contributionId: 'main',
  commandId: 'open',
  context: { surface: 'sidebar' },
}
const next = { ...invocation, releaseId: 'second' }

function start(options: Partial<RuntimeManagerOptions> = {}) {
  const faults: ((fault: RuntimeFault) => void)[] = []
  const sessions: { dispose: ReturnType<typeof vi.fn<RuntimeSession['dispose']>>; events: unknown[] }[] = []
  const createSession = vi.fn(async (): Promise<RuntimeSession> => {
    const session = { dispose: vi.fn<RuntimeSession['dispose']>(), events: [] as unknown[] }
    sessions.push(session)
    return {
      invoke: async () => 'done',
      dispose: session.dispose,
      onFault(listener) {
        faults.push(listener)
        return () => undefined
      },
      emit: (_, payload) => session.events.push(payload),
    }
  })
  const spies = { assertRunnable: vi.fn(async () => undefined), reportFailure: vi.fn(), createSession }
  const manager = new RuntimeManager({ ...spies, ...options })
  return { ...spies, manager, sessions, crash: () => faults.at(-1)?.(new RuntimeFault('WORKER_CRASHED')) }
}

test('two calls share one App, and another release replaces it', async () => {
  const { manager, createSession, assertRunnable, sessions } = start()
  expect(await Promise.all([manager.invoke(invocation), manager.invoke(invocation)])).toEqual([
    'done',
    'done',
  ])
  expect(createSession).toHaveBeenCalledTimes(1)
  expect(assertRunnable).toHaveBeenCalledTimes(3)
  await manager.invoke(next)
  expect(sessions[0]?.dispose).toHaveBeenCalledWith('release-replaced')
  expect(await manager.emit('beans', 'first', 'ui.event', 1)).toBe(false)
  manager.syncInstallations([])
  expect(sessions[1]?.dispose).toHaveBeenCalledWith('installation-unavailable')
  expect(manager.activeCount).toBe(0)
})

test('a crash is reported once, and the next call starts the App anew', async () => {
  const { manager, crash, reportFailure, createSession } = start()
  await manager.invoke(invocation)
  crash()
  crash()
  expect(reportFailure.mock.calls).toEqual([['beans', 'WORKER_CRASHED']])
  expect(await manager.emit('beans', 'first', 'ui.event', 1)).toBe(false)
  await manager.invoke(invocation)
  expect(createSession).toHaveBeenCalledTimes(2)
})

test('an App that does not start is reported if the fault is its own', async () => {
  const reportFailure = vi.fn()
  for (const error of [new Error('HTTP_404'), new RuntimeFault('START_TIMEOUT')]) {
    const { manager } = start({ reportFailure, createSession: () => Promise.reject(error) })
    await expect(manager.invoke(invocation)).rejects.toBe(error)
    expect(manager.activeCount).toBe(0)
  }
  expect(reportFailure.mock.calls).toEqual([['beans', 'START_TIMEOUT']])
})

test('a late start is ended when the App has been replaced or closed meanwhile', async () => {
  const late = Promise.withResolvers<RuntimeSession>()
  const dispose = vi.fn()
  const { manager } = start({ createSession: () => late.promise })
  const running = manager.invoke(invocation)
  await vi.waitFor(() => expect(manager.activeCount).toBe(1))
  manager.disposeAll('view-closed')
  late.resolve({ invoke: async () => 'done', dispose })
  await expect(running).rejects.toThrow('superseded')
  expect(dispose).toHaveBeenCalledWith('activation-superseded')
})

test('events arrive in their order, checked once a second, and end with the permission', async () => {
  let now = 0
  const checks: PromiseWithResolvers<undefined>[] = []
  const check = () => {
    const next = Promise.withResolvers<undefined>()
    checks.push(next)
    return next.promise
  }
  const assertRunnable = vi.fn(async () => undefined)
  const { manager, sessions } = start({ assertRunnable, authorizationCacheMs: 1000, now: () => now })
  await manager.invoke(invocation)
  assertRunnable.mockClear()
  const emit = (text: string) => manager.emit('beans', 'first', 'ui.event', text)
  now = 999
  await emit('a')
  expect(assertRunnable).not.toHaveBeenCalled()

  now = 1000
  assertRunnable.mockImplementation(check)
  const both = Promise.all([emit('ab'), emit('abc')])
  await vi.waitFor(() => expect(checks).toHaveLength(1))
  checks[0]?.resolve(undefined)
  expect(await both).toEqual([true, true])
  expect(sessions[0]?.events).toEqual(['a', 'ab', 'abc'])

  now = 2000
  assertRunnable.mockRejectedValue(new Error('changed'))
  await expect(emit('abcd')).rejects.toThrow('changed')
  expect(sessions[0]?.dispose).toHaveBeenCalledWith('authorization-changed')
})
