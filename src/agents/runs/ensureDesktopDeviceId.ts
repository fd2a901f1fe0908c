import { agentBridge } from '../../platform/desktopShell.ts'
import { apiClient } from '../../transport/apiClient.ts'

/** Makes this computer known to the service, which knows it again by its key. */
export async function ensureDesktopDeviceId(): Promise<string> {
  const bridge = agentBridge()
  if (!bridge) throw new Error('Quenzo Desktop is required')
  const { challenge } = await apiClient.desktopDevice.enrollmentChallenge.mutate()
  const { id } = await apiClient.desktopDevice.register.mutate(await bridge.signAgentChallenge(challenge))
  return id
}
