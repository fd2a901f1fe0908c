import { deviceStorage, safeParse } from '../../../platform/deviceStorage.ts'
import { pageUser } from '../../../transport/session/deviceOwner.ts'

const prefix = 'quenzo:custom-view-state:'
const ownerKey = 'quenzo:custom-view-state-owner'

/** The maximum size of an App's keys and values, in bytes. Leaves room for drafts of notes. */
const mostPerApp = 256 * 1024

const storedKeys = (start: string) => deviceStorage.keys().filter((key) => key.startsWith(start))

/** Deletes what embedded views have stored on this device. */
export function dropViewState() {
  for (const key of storedKeys(prefix)) deviceStorage.remove(key)
}

/** Deletes data that another user's Apps have stored on this device. */
export function dropForeignViewState() {
  const user = pageUser.get()
  if (deviceStorage.get(ownerKey) === user) return
  dropViewState()
  if (user) deviceStorage.set(ownerKey, user)
}

/** Returns device storage for an App's views that are embedded in other Apps. */
export function embeddedStorage(appId: string) {
  const start = `${prefix}${appId}:`
  return {
    async get(key: string): Promise<unknown> {
      dropForeignViewState()
      return safeParse(deviceStorage.get(start + key) ?? 'null')
    },
    async set(key: string, value: unknown) {
      dropForeignViewState()
      const own = start + key
      const text = JSON.stringify(value)
      const others = storedKeys(start).filter((other) => other !== own)
      const stored = others.flatMap((other) => [other, deviceStorage.get(other) ?? ''])
      const hasRoom = new Blob([...stored, own, text]).size <= mostPerApp
      if (!hasRoom || !deviceStorage.set(own, text)) throw new Error('STORAGE_FULL')
    },
    async remove(key: string) {
      dropForeignViewState()
      deviceStorage.remove(start + key)
    },
  }
}
