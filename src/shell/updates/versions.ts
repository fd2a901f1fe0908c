import { deviceStorage } from '../../platform/deviceStorage.ts'

/** The version of this client. `productReleases` says what is new in it. */
export const appVersion = '1.0.124'

/** Assumed for users who have never opened the release notes. */
const lastSeenBaseline = '1.0.35'
const lastSeenKey = 'quenzo:last-seen-product-version:v1'

const numbersOf = (version: string) => /^(\d+)\.(\d+)\.(\d+)$/.exec(version)?.slice(1).map(Number)

/** Below, equal to or above zero. Versions that aren't three numbers count as equal to every other. */
export function compareVersions(one: string, other: string): number {
  const [left, right] = [numbersOf(one), numbersOf(other)]
  if (!left || !right) return 0
  return left.map((number, index) => number - (right[index] ?? 0)).find((difference) => difference !== 0) ?? 0
}

export const isNewerThanSeen = (version: string, seen: string | null): boolean =>
  compareVersions(version, seen || lastSeenBaseline) > 0

export const readSeenVersion = () => deviceStorage.get(lastSeenKey)

export const markVersionSeen = (version: string) => void deviceStorage.set(lastSeenKey, version)

/** Window events: the sidebar's notice opens dialogs that are mounted above the page. */
export const openUpdateEvent = 'desktop-update:open'
export const openReleaseNotesEvent = 'product-changelog:open'

export const openReleaseNotes = () => void window.dispatchEvent(new Event(openReleaseNotesEvent))
