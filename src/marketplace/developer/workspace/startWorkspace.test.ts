import { expect, test, vi } from 'vitest'
import { startSandboxSession } from '../../../apps/sandbox/startSandboxSession.ts'
import { devSnapshotSchema } from '../../../contracts/apps/development/devMessages.ts'
import { DevConnection } from '../connection/DevConnection.ts'
import { appId, sessionId, testSnapshot } from '../connection/testSnapshot.ts'
import { startWorkspace } from './startWorkspace.ts'

vi.mock('../../../apps/sandbox/startSandboxSession.ts')
vi.mock('../connection/DevConnection.ts')

/** An App that is ready immediately. */
function runningApp() {
  const listeners = new Set<(event: object) => void>()
  return {
    emit: vi.fn(() => {
      for (const listener of listeners) listener({ event: 'runtime.activated' })
    }),
    onEvent(listener: (event: object) => void) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    onFault: () => () => undefined,
    dispose: vi.fn(),
  } as unknown as Awaited<ReturnType<typeof startSandboxSession>>
}

const pairing = { transport: 'ws://127.0.0.1:4000/', sessionId, pairingToken: 'x'.repeat(32), appId }
const createPage = () => ({
  language: () => 'en',
  onState: vi.fn(),
  onRender: vi.fn(),
  onToast: vi.fn(),
  onFailure: vi.fn(),
})

test('a build that fails after the connection was lost leaves the next one as it is', async () => {
  const workspace = startWorkspace(pairing, createPage())
  const activate = vi.mocked(DevConnection).mock.lastCall?.[0].activate
  const start = (sequence: number) => activate?.(devSnapshotSchema.parse(testSnapshot(sequence)))

  const { promise, reject } = Promise.withResolvers<never>()
  const next = runningApp()
  vi.mocked(startSandboxSession).mockReturnValueOnce(promise).mockResolvedValueOnce(next)
  const old = start(1)
  await start(2)
  reject(new Error('START_TIMEOUT'))
  await expect(old).rejects.toThrow('START_TIMEOUT')

  const press = { viewId: 'main', revision: 1, nodeId: 'add', eventId: 'add', name: 'press' as const }
  workspace.emit(press)
  expect(next.emit).toHaveBeenLastCalledWith('ui.event', press)
})

test('the page names the permission that a refused call needs', async () => {
  const page = createPage()
  startWorkspace(pairing, page)
  vi.mocked(startSandboxSession).mockResolvedValueOnce(runningApp())
  await vi.mocked(DevConnection).mock.lastCall?.[0].activate(devSnapshotSchema.parse(testSnapshot(1)))
  const broker = vi.mocked(startSandboxSession).mock.lastCall?.[0].broker
  const payload = { url: 'https://example.org' }
  await broker?.handle({
    protocol: 1,
    kind: 'request',
    sessionId,
    requestId: 'request-1',
    method: 'network.fetch',
    payload,
  })
  expect(page.onFailure).toHaveBeenCalledWith('network.fetch: CAPABILITY_DENIED, needs network:http')
})
