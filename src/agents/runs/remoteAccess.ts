import { deviceStorage } from '../../platform/deviceStorage.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { pageUser } from '../../transport/session/deviceOwner.ts'
import { ensureDesktopDeviceId } from './ensureDesktopDeviceId.ts'

const storageKey = () => `remoteAccess:${pageUser.get()}`

const remember = (enabled: boolean) => deviceStorage.set(storageKey(), enabled ? 'on' : 'off')

/**
 * Reads whether the user's other devices may start agents on this computer. It must also be enabled on this computer:
 * with a stolen session, an attacker could enable it in the service.
 */
export async function readRemoteAccess(): Promise<{ id: string; isReachable: boolean }> {
  // A new computer is not in the list yet, and counts as disabled.
  const devices = await apiClient.desktopDevice.list.query()
  const id = await ensureDesktopDeviceId()
  const isOn = devices.some((device) => device.id === id && device.remoteAccessEnabled)
  // Older versions only stored it in the service.
  if (deviceStorage.get(storageKey()) === null) remember(isOn)
  return { id, isReachable: isOn && deviceStorage.get(storageKey()) === 'on' }
}

export async function switchRemoteAccess(deviceId: string, enabled: boolean): Promise<boolean> {
  const { remoteAccessEnabled } = await apiClient.desktopDevice.setRemoteAccess.mutate({ deviceId, enabled })
  remember(remoteAccessEnabled)
  return remoteAccessEnabled
}
