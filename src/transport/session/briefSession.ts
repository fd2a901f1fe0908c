import { deviceStorage } from '../../platform/deviceStorage.ts'

const storageKey = 'quenzoBriefSession'

/** Whether the session ends with the browser, after which others may use this device. */
export const isSessionBrief = () => deviceStorage.get(storageKey) !== null

/** Call it before each sign-in that may begin such a session. */
export function markSessionBrief(isBrief: boolean) {
  if (isBrief) deviceStorage.set(storageKey, 'true')
  else deviceStorage.remove(storageKey)
}
