import { agentBridge } from '../../platform/desktopShell.ts'
import { apiClient } from '../../transport/apiClient.ts'

/** Registers this computer with the service, which identifies it by its key. Returns its id. */
export async function ensureDesktopDeviceId(): Promise<string> {
  const bridge = agentBridge()
  if (!bridge) throw new Error('Quenzo Desktop is required')
  const { challenge } = await apiClient.desktopDevice.enrollmentChallenge.mutate()
  const { id } = await apiClient.desktopDevice.register.mutate(await bridge.signAgentChallenge(challenge))
  return id
}
