import { deviceStorage } from '../../platform/deviceStorage.ts'

/** Without this, each release of an App would leave its titles and icons on the device for ever. */
export function forgetOlderReleases(prefix: string, releaseId: string) {
  for (const key of deviceStorage.keys()) {
    if (key.startsWith(prefix) && !key.startsWith(`${prefix}${releaseId}:`)) deviceStorage.remove(key)
  }
}
