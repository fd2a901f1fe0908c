import { afterEach, expect, test, vi } from 'vitest'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { event } from '../../transport/event.ts'
import { fakeProcedures, setClockAhead } from '../../transport/testProcedures.ts'
import { resume } from '../runs/remoteRuns.ts'
import { ControllerSession } from './ControllerSession.ts'

/** For a busy machine. It ends before computers are tried again. */
const slowly = { timeout: 4000 }

// Otherwise all tests after a failed one fail, too.
afterEach(() => {
  vi.useRealTimers()
})

/** Computers behind a relay that says which of them are on. */
function startComputers(names: string[], { clockIsAhead = 0, controllerMode = 'active' } = {}) {
  const on = new Set<string>()
  const calls: string[] = []
  const sent: string[] = []
  /** What the relay says of the computer that is connected. */
  let report = () => {}
  const devices = names.map((id) => ({ id, name: id, platform: 'linux', remoteAccessEnabled: true }))
  fakeProcedures({
    'desktopDevice.list': () => devices,
    'desktopDevice.controllerTicket': (input) => {
      const { deviceId } = input as { deviceId: string }
      const claims = { exp: Math.floor((Date.now() - clockIsAhead) / 1000) + 3600, deviceId }
      return { ticket: `v1.${btoa(JSON.stringify(claims))}.` }
    },
  })
  setClockAhead(clockIsAhead)
  class Socket extends EventTarget {
    static OPEN = 1
    readyState = 1
    readonly deviceId: string
    constructor(_: string, [, ticket = '']: string[]) {
      super()
      this.deviceId = JSON.parse(atob(ticket.split('.')[2] ?? '')).deviceId
      calls.push(this.deviceId)
      setTimeout(() => this.dispatchEvent(new Event('open')))
    }
    send(message: string) {
      const { kind } = JSON.parse(message)
      sent.push(kind)
      if (kind !== 'hello') return
      report = () => {
        const state = { protocolVersion: 1, kind: 'relay.state', deviceOnline: on.has(this.deviceId) }
        const data = JSON.stringify({ ...state, controllerMode, createdAt: new Date().toISOString() })
        this.dispatchEvent(new MessageEvent('message', { data }))
      }
      setTimeout(report)
    }
    close() {
      this.readyState = 3
    }
  }
  vi.stubGlobal('WebSocket', Socket)
  return { on, devices, calls, sent, report: () => report() }
}

test('of several computers, the one that is on is found, also when it comes later', async () => {
  vi.useFakeTimers()
  const { on, calls } = startComputers(['desk', 'laptop'])
  const host = new AiStore()
  const session = new ControllerSession(host)
  void session.start()
  await vi.waitFor(() => expect(calls).toEqual(['desk', 'laptop']), slowly)

  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(calls).toHaveLength(2)
  on.add('desk')
  visibility.mockReturnValue('visible')
  await session.resume()
  await vi.waitFor(() => expect(host).toMatchObject({ remoteAgentOnline: true, remoteAgentDeviceId: 'desk' }))

  session.dispose()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(calls).toHaveLength(3)
})

test('a page that was hidden asks for what it has missed, though its computer came back meanwhile', async () => {
  vi.useFakeTimers()
  const { on, calls, sent, report } = startComputers(['desk', 'laptop'])
  const host = new AiStore()
  const session = new ControllerSession(host)
  void session.start()
  await vi.waitFor(() => expect(calls).toEqual(['desk', 'laptop']), slowly)
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  await vi.advanceTimersByTimeAsync(60_000)
  on.add('laptop')
  report()
  await vi.waitFor(() => expect(host.remoteAgentOnline).toBe(true))

  sent.length = 0
  visibility.mockReturnValue('visible')
  await session.resume()
  expect(sent).toEqual(['resume'])
  session.dispose()
})

test('the computer in use keeps its place while it is away for some seconds, and no other one gets what was written for it', async () => {
  vi.useFakeTimers()
  const { on, calls, report } = startComputers(['desk', 'laptop'])
  on.add('desk').add('laptop')
  const host = new AiStore()
  const session = new ControllerSession(host)
  void session.start()
  await vi.waitFor(() => expect(host.remoteAgentOnline).toBe(true))
  const lose = () => {
    on.delete('desk')
    report()
  }

  for (let time = 0; time < 2; time++) {
    lose()
    await vi.advanceTimersByTimeAsync(20_000)
    on.add('desk')
    report()
    await vi.advanceTimersByTimeAsync(60_000)
  }
  expect(calls).toEqual(['desk'])

  host.selectRemoteAgentRuntime('codex')
  host.input = 'delete the old folder'
  lose()
  await vi.advanceTimersByTimeAsync(30_000)
  await vi.waitFor(() =>
    expect(host).toMatchObject({ remoteAgentOnline: true, remoteAgentDeviceId: 'laptop' }),
  )
  expect(host.selectedAgentRuntime.value).toBe('cloud')
  session.dispose()
})

test('a question from before a reload finds its computer, though another one is on, too', async () => {
  const { on, calls } = startComputers(['desk', 'laptop'])
  on.add('desk').add('laptop')
  const host = new AiStore()
  host.remoteAgentDeviceId = 'laptop'
  const session = new ControllerSession(host)
  await session.start()
  expect(calls).toEqual(['laptop'])
  session.dispose()
})

test('who writes for an agent is told when its computer may no longer be reached, and the cloud would answer', async () => {
  const { on, devices } = startComputers(['desk'])
  on.add('desk')
  const host = new AiStore()
  const session = new ControllerSession(host)
  await session.start()
  await vi.waitFor(() => expect(host.remoteAgentOnline).toBe(true), slowly)
  host.selectRemoteAgentRuntime('codex')
  host.input = 'read my diary'
  const say = vi.spyOn(RootStore.Get(ToastPlugin), 'lastingError')
  devices.pop()
  await session.start()
  expect(host.selectedAgentRuntime.value).toBe('cloud')
  expect(say).toHaveBeenCalledOnce()
  session.dispose()
})

test('a phone whose clock is two hours ahead finds the computer, and connects again when its ticket has expired', async () => {
  vi.useFakeTimers()
  const { on, calls } = startComputers(['desk'], { clockIsAhead: 2 * 3_600_000 })
  on.add('desk')
  const host = new AiStore()
  const session = new ControllerSession(host)
  void session.start()
  await vi.waitFor(() => expect(host.remoteAgentOnline).toBe(true), slowly)
  await session.resume()
  expect(calls).toEqual(['desk'])
  await vi.advanceTimersByTimeAsync(3_600_000)
  void session.resume()
  await vi.waitFor(() => expect(calls).toEqual(['desk', 'desk']), slowly)
  session.dispose()
})

test('a page that only watches a computer takes it over to use it, and not before', async () => {
  const { on, calls } = startComputers(['desk'], { controllerMode: 'observer' })
  on.add('desk')
  const host = new AiStore()
  const session = new ControllerSession(host)
  await session.start()
  await vi.waitFor(() => expect(host.remoteAgentOnline).toBe(true), slowly)
  await session.resume()
  expect(calls).toEqual(['desk'])
  await host.remoteAgentSend?.(resume)
  expect(calls).toEqual(['desk', 'desk'])
  session.dispose()
})

test('a page whose session has ended opens the sign-in screen, in place of asking for computers again and again', async () => {
  const calls = fakeProcedures({
    'desktopDevice.list'() {
      throw new Error('Unauthorized')
    },
  })
  const onSignOut = vi.fn()
  event.on('user:signout', onSignOut)
  await new ControllerSession(new AiStore()).start()
  await vi.waitFor(() => expect(onSignOut).toHaveBeenCalledOnce())
  expect(calls).toHaveLength(2)
  event.off('user:signout', onSignOut)
})
