import { expect, test, vi } from 'vitest'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { ControllerSession } from './ControllerSession.ts'

/** Computers behind a relay that says which of them are on. */
function startComputers(...names: string[]) {
  const on = new Set<string>()
  const calls: string[] = []
  const devices = names.map((id) => ({ id, name: id, platform: 'linux', remoteAccessEnabled: true }))
  fakeProcedures({
    'desktopDevice.list': () => devices,
    'desktopDevice.controllerTicket': (input) => {
      const { deviceId } = input as { deviceId: string }
      const claims = { exp: Math.floor(Date.now() / 1000) + 3600, deviceId }
      return { ticket: `v1.${btoa(JSON.stringify(claims))}.` }
    },
  })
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
      if (JSON.parse(message).kind !== 'hello') return
      const state = { protocolVersion: 1, kind: 'relay.state', deviceOnline: on.has(this.deviceId) }
      const data = JSON.stringify({ ...state, createdAt: new Date().toISOString() })
      setTimeout(() => this.dispatchEvent(new MessageEvent('message', { data })))
    }
    close() {
      this.readyState = 3
    }
  }
  vi.stubGlobal('WebSocket', Socket)
  return { on, calls }
}

test('of several computers, the one that is on is found, also when it comes later', async () => {
  vi.useFakeTimers()
  const { on, calls } = startComputers('desk', 'laptop')
  const host = new AiStore()
  const session = new ControllerSession(host)
  void session.start()
  await vi.waitFor(() => expect(calls).toEqual(['desk', 'laptop']))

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
  vi.useRealTimers()
})
