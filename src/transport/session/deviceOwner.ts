import { observable } from 'mobx'
import { deviceStorage, safeParse } from '../../platform/deviceStorage.ts'
import { mergeList } from '../../platform/mergeList.ts'
import { windowId } from '../../platform/windowLock.ts'
import { setPageOwner } from './ownSession.ts'
import { clearSignInMark } from './signInMark.ts'

/** Storage keys of what the user wrote or chose, and the service does not have. */
const ownedKeys = [
  'createModeNote',
  'createModeAttachments',
  'editModeNotes',
  'editModeAttachments',
  'offlineNotes',
  'discardedNotes',
  'sentNotes',
  'returnedNotes',
  'messageDrafts',
  'unsavedTicks',
  'quenzo:app-notification-preferences:v1',
] as const

type OwnedKey = (typeof ownedKeys)[number]

export const ownerKey = 'quenzoDeviceOwner'

/** Whether a storage key is one of these, of any user and window, or names their owner. */
export const isOwnedKey = (name: string) =>
  name === ownerKey || ownedKeys.some((key) => name === key || name.startsWith(`${key}:`))

/** The id of the user whom this page serves; empty until it is known. */
export const pageUser = observable.box('')

/** The stored owner after this page has claimed the device: null where nothing can be stored. */
let ownerAtStart: string | null | undefined

/**
 * Makes the signed-in user the owner of the device's storage. Call it before the application renders: the former user's
 * unsent work is stashed until they return, or it would be shown to the next user and uploaded as theirs. A page serves
 * one user; for another one, reload it.
 */
export function adoptDevice(userId: string) {
  if (pageUser.get()) return
  const owner = deviceStorage.get(ownerKey)
  const isFree = owner === null || owner === userId || ownedKeys.every((key) => stash(key, owner))
  if (isFree && deviceStorage.set(ownerKey, userId)) {
    for (const key of ownedKeys) restore(key, userId)
  }
  ownerAtStart = deviceStorage.get(ownerKey)
  setPageOwner({ userId, ownsDevice })
  // If the storage is too full to name its new owner, other tabs must keep checking the session.
  if (ownerAtStart === userId) clearSignInMark()
  pageUser.set(userId)
}

/** False once somebody else has signed in on this device: uploads would go to their account. */
export const ownsDevice = () => deviceStorage.get(ownerKey) === ownerAtStart

/** Storage options that keep a value of this page's user apart from those of others, also if somebody else signs in meanwhile. */
export const owned = (key: OwnedKey) => ({
  key,
  storageKey: () => {
    const userId = pageUser.get()
    return userId && deviceStorage.get(ownerKey) === userId ? key : stashKey(key, userId)
  },
})

/**
 * Storage options of what each window has of its own. Under a common key it would write over that of others: it learns with a
 * delay what they have stored.
 */
export const ownedByWindow = (key: OwnedKey, window = windowId) => ({
  key,
  storageKey: () => windowKey(key, window),
})

const windowKey = (key: OwnedKey, window: string) => `${stashKey(key, pageUser.get())}:${window}`

/** The ids of the windows that have something under a key, also of closed ones. */
export function windowsWith(key: OwnedKey): string[] {
  const start = windowKey(key, '')
  return deviceStorage.keys().flatMap((name) => (name.startsWith(start) ? name.slice(start.length) : []))
}

/** Removes what this page's user has under a key, in all windows. */
export function removeOwned(key: OwnedKey) {
  for (const window of windowsWith(key)) deviceStorage.remove(windowKey(key, window))
  deviceStorage.remove(owned(key).storageKey())
}

/** After this page's user has deleted their account, nobody will send what they wrote last. */
export function forgetUnsentWork() {
  for (const key of ownedKeys) removeOwned(key)
  if (ownsDevice()) deviceStorage.remove(ownerKey)
}

const stashKey = (key: OwnedKey, userId: string) => `${key}:${userId}`

const stash = (key: OwnedKey, userId: string) => move(key, stashKey(key, userId), joinLists)
const restore = (key: OwnedKey, userId: string) =>
  move(stashKey(key, userId), key, (moved, present) => joinLists(present, moved))

/** Returns false when the storage refused; everything is then where it was. */
function move(from: string, to: string, join: (moved: string, present: string) => string): boolean {
  const moved = deviceStorage.get(from)
  if (moved === null) return true
  const present = deviceStorage.get(to)
  // There may be room for one copy only.
  deviceStorage.remove(from)
  if (deviceStorage.set(to, present === null ? moved : join(moved, present))) return true
  deviceStorage.set(from, moved)
  return false
}

/** Both values exist only if a full storage once refused to restore the older one. */
function joinLists(newer: string, older: string): string {
  const [own, other] = [safeParse(newer), safeParse(older)]
  return Array.isArray(own) && Array.isArray(other) ? JSON.stringify(mergeList([], own, other)) : newer
}
