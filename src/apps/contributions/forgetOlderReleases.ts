import { deviceStorage } from '../../platform/deviceStorage.ts'

/** Deletes the cached titles and icons of an App's older releases, which would pile up on the device. */
export function forgetOlderReleases(prefix: string, releaseId: string) {
  for (const key of deviceStorage.keys()) {
    if (key.startsWith(prefix) && !key.startsWith(`${prefix}${releaseId}:`)) deviceStorage.remove(key)
  }
}
