import { deviceStorage } from '../../platform/deviceStorage.ts'
import { randomUuid } from '../../platform/randomUuid.ts'

const storageKey = 'quenzoSignInBegun'

const markAtLoad = deviceStorage.get(storageKey)

/**
 * Call it before every request that may start a session. Other tabs still show the former user, but share the cookie:
 * from here on, what they send may end up in the next user's account.
 */
export const markSignIn = () => deviceStorage.set(storageKey, randomUuid())

export const isSigningIn = () => deviceStorage.get(storageKey) !== null

/** For the page that the new user opens. A mark set since it loaded belongs to another sign-in, and stays. */
export function clearSignInMark() {
  if (deviceStorage.get(storageKey) === markAtLoad) deviceStorage.remove(storageKey)
}
