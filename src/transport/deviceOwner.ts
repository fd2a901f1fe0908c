import { observable } from 'mobx'
import { deviceStorage } from '../platform/deviceStorage.ts'
import { mergeList } from '../platform/mergeList.ts'
import { safeParse } from '../platform/safeParse.ts'
import { speakFor } from './ownSession.ts'
import { endSignIn } from './signInMark.ts'

/** Where the device keeps what its user wrote and the service does not have yet. */
const ownedKeys = [
  'createModeNote',
  'createModeAttachments',
  'editModeNotes',
  'editModeAttachments',
  'offlineNotes',
  'sentNotes',
] as const

type OwnedKey = (typeof ownedKeys)[number]

const ownerKey = 'quenzoDeviceOwner'
const asideKey = (key: OwnedKey, userId: string) => `${key}:${userId}`

/** The user whom this page serves, once it knows. */
export const pageUser = observable.box('')

/** The owner that the device named when this page took it over: none where it stores nothing. */
let ownerAtStart: string | null | undefined

/** Both are there only if a full device once refused to bring the older one back. */
function joined(newer: string, older: string): string {
  const [own, other] = [safeParse(newer), safeParse(older)]
  return Array.isArray(own) && Array.isArray(other) ? JSON.stringify(mergeList([], own, other)) : newer
}

/** Answers false when the device refused, and everything is where it was. */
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

const putAside = (key: OwnedKey, userId: string) => move(key, asideKey(key, userId), joined)
const bringBack = (key: OwnedKey, userId: string) =>
  move(asideKey(key, userId), key, (moved, present) => joined(present, moved))

/**
 * Hands the device to the user who is signed in. Call it before anything of the application renders: what the
 * former user had not sent is put aside until they return, or the next one would read it and upload it as theirs.
 * A page serves its first user to the end; for another one, load it anew.
 */
export function adoptDevice(userId: string) {
  if (pageUser.get()) return
  const owner = deviceStorage.get(ownerKey)
  const isFree = owner === null || owner === userId || ownedKeys.every((key) => putAside(key, owner))
  if (isFree && deviceStorage.set(ownerKey, userId)) {
    for (const key of ownedKeys) bringBack(key, userId)
  }
  ownerAtStart = deviceStorage.get(ownerKey)
  speakFor({ userId, ownsDevice })
  // Where the device is too full to name its new user, other pages must go on asking for the session.
  if (ownerAtStart === userId) endSignIn()
  pageUser.set(userId)
}

/** False once somebody else has signed in on this device: what this page uploads would go into their account. */
export const ownsDevice = () => deviceStorage.get(ownerKey) === ownerAtStart

/** Storage options that keep a value of this page's user apart from those of others, whoever signs in meanwhile. */
export const owned = (key: OwnedKey) => ({
  key,
  place: () => {
    const userId = pageUser.get()
    return userId && deviceStorage.get(ownerKey) === userId ? key : asideKey(key, userId)
  },
})
