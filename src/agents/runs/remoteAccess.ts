import { deviceStorage } from '../../platform/deviceStorage.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { pageUser } from '../../transport/session/deviceOwner.ts'
import { ensureDesktopDeviceId } from './ensureDesktopDeviceId.ts'

const storageKey = () => `remoteAccess:${pageUser.get()}`

const remember = (enabled: boolean) => deviceStorage.set(storageKey(), enabled ? 'on' : 'off')

/**
 * Whether the user's other devices may start agents on this computer. That must have been switched on here, too: anybody with
 * a stolen session can tell the service so.
 */
export async function readRemoteAccess(): Promise<{ id: string; isReachable: boolean }> {
  // A computer that is not in the list yet has never been opened to anybody.
  const devices = await apiClient.desktopDevice.list.query()
  const id = await ensureDesktopDeviceId()
  const isOn = devices.some((device) => device.id === id && device.remoteAccessEnabled)
  // Older versions asked the service alone.
  if (deviceStorage.get(storageKey()) === null) remember(isOn)
  return { id, isReachable: isOn && deviceStorage.get(storageKey()) === 'on' }
}

export async function switchRemoteAccess(deviceId: string, enabled: boolean): Promise<boolean> {
  const { remoteAccessEnabled } = await apiClient.desktopDevice.setRemoteAccess.mutate({ deviceId, enabled })
  remember(remoteAccessEnabled)
  return remoteAccessEnabled
}
