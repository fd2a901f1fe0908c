import { tabStorage } from '../../platform/deviceStorage.ts'

/** Has one line per list: pixels, a space and its address. A line with pixels alone applies to the next list shown. */
const storageKey = 'restore-scroll-position'
/** Every tag is a list of its own, and browsers go back no further than this. */
const maxEntries = 50
/** Has the id of the user who read these lists, also once they are signed out. */
const readerKey = 'quenzoReader'

interface SavedOffset {
  offset: number
  address?: string
}

export const saveScrollOffset = (offset: number, address: string) =>
  writeEntries([
    ...readEntries().filter((entry) => entry.address !== address),
    { offset: Math.round(offset), address },
  ])

/** Returns the offset at which the list at this address should start, and removes it: it applies once. */
export function takeScrollOffset(address: string, isReturn: boolean): number | undefined {
  const entries = readEntries()
  const forNext = entries.find((entry) => entry.address === undefined)
  const own = entries.find((entry) => entry.address === address)
  writeEntries(entries.filter((entry) => entry !== forNext && entry !== own))
  return (forNext ?? (isReturn ? own : undefined))?.offset
}

const readEntries = (): SavedOffset[] =>
  Array.from((tabStorage.get(storageKey) ?? '').matchAll(/^(\d+)(?: (.+))?$/gm), ([, offset, address]) => ({
    offset: Number(offset),
    address,
  }))

function writeEntries(entries: SavedOffset[]) {
  const lines = entries.slice(-maxEntries).map(({ offset, address = '' }) => `${offset} ${address}`.trim())
  if (lines.length > 0) tabStorage.set(storageKey, lines.join('\n'))
  else tabStorage.remove(storageKey)
}

/** Whether somebody else was the last to read in this tab. Older clients left an empty id at the end of a session. */
export const hasOtherReader = (userId: string) => ![null, '', userId].includes(tabStorage.get(readerKey))

/** Forgets what others have read in this tab: the addresses contain their tags. Without a user, forgets everything. */
export function keepScrollOffsetsOf(userId: string) {
  if (tabStorage.get(readerKey) === userId) return
  tabStorage.remove(storageKey)
  if (userId) tabStorage.set(readerKey, userId)
}
