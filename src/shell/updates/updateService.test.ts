import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { UpdateState } from './updateState.ts'

type Service = typeof import('./updateService.ts')

let service: Service

beforeEach(async () => {
  vi.useFakeTimers()
  vi.resetModules()
  service = await import('./updateService.ts')
})

afterEach(() => {
  vi.useRealTimers()
  Reflect.deleteProperty(window, 'quenzoPhone')
  Reflect.deleteProperty(window, 'quenzoDesktop')
})

/** Android's updater. A state that is an error makes the call fail. */
function installAndroid(answers: Record<string, object | Error>) {
  const calls: string[] = []
  window.quenzoPhone = {
    platform: 'android',
    async call(_, method) {
      calls.push(method)
      const answer = answers[method]
      if (answer instanceof Error) throw answer
      return answer
    },
  }
  return calls
}

function subscribe() {
  const states: UpdateState['status'][] = []
  const unsubscribe = service.subscribeUpdateState(({ status }) => states.push(status))
  return { states, unsubscribe }
}

const returnToPage = () => document.dispatchEvent(new Event('visibilitychange'))

test('Android installs a download by itself, once the user has allowed it', async () => {
  const answers: Record<string, object> = {
    getState: { status: 'available', availableVersion: '2.0.0' },
    downloadUpdate: { status: 'downloading', percent: 0 },
    installUpdate: { status: 'ready', requiresPermission: true },
  }
  const calls = installAndroid(answers)
  const { states } = subscribe()
  await vi.advanceTimersByTimeAsync(0)
  await service.downloadUpdate()
  answers.getState = { status: 'downloading', percent: 50 }
  await vi.advanceTimersByTimeAsync(250)
  answers.getState = { status: 'ready' }
  await vi.advanceTimersByTimeAsync(700)
  expect(states).toEqual(['available', 'downloading', 'downloading', 'ready', 'ready'])

  const asked = calls.length
  await vi.advanceTimersByTimeAsync(60_000)
  expect(calls).toHaveLength(asked)

  answers.getState = { status: 'ready', requiresPermission: true }
  returnToPage()
  await vi.advanceTimersByTimeAsync(0)
  expect(calls.filter((method) => method === 'installUpdate')).toHaveLength(1)

  // They look at the setting again, and allow it now.
  answers.getState = { status: 'ready', requiresPermission: true }
  await service.installUpdate()
  answers.getState = { status: 'ready' }
  answers.installUpdate = { status: 'ready' }
  returnToPage()
  await vi.advanceTimersByTimeAsync(0)
  expect(calls.filter((method) => method === 'installUpdate')).toHaveLength(3)
})

test('what fails while the dialog has no buttons gives them back', async () => {
  const answers: Record<string, object | Error> = {
    getState: { status: 'idle' },
    checkForUpdates: new Error('offline'),
  }
  installAndroid(answers)
  const { states, unsubscribe } = subscribe()
  await vi.advanceTimersByTimeAsync(0)
  await expect(service.checkForUpdates()).rejects.toThrow('offline')
  expect(states).toEqual(['idle'])

  answers.checkForUpdates = { status: 'checking' }
  await service.checkForUpdates()
  answers.checkForUpdates = new Error('offline')
  await expect(service.checkForUpdates()).rejects.toThrow('offline')
  expect(states).toEqual(['idle', 'checking', 'error'])

  answers.checkForUpdates = { status: 'checking' }
  await service.checkForUpdates()
  answers.getState = new Error('gone')
  await vi.advanceTimersByTimeAsync(700)
  expect(states.slice(3)).toEqual(['checking', 'error'])
  unsubscribe()
})

test('the desktop application reports by itself', async () => {
  let report = (_state: unknown) => {}
  const stop = vi.fn()
  window.quenzoDesktop = {
    platform: 'darwin',
    signIn: async () => ({ ok: true }),
    getUpdateState: async () => ({ status: 'up-to-date', currentVersion: '1.2.0' }),
    checkForUpdates: async () => {
      report({ status: 'checking' })
      throw new Error('offline')
    },
    onUpdateState(listener) {
      report = listener
      return stop
    },
  }
  const { states, unsubscribe } = subscribe()
  expect(await service.getUpdateState()).toMatchObject({ status: 'up-to-date', currentVersion: '1.2.0' })
  expect(states).toEqual([])
  await expect(service.checkForUpdates()).rejects.toThrow('offline')
  report({ status: 'paused', percent: '50' })
  expect(states).toEqual(['checking', 'error', 'error'])
  unsubscribe()
  expect(stop).toHaveBeenCalled()
})
