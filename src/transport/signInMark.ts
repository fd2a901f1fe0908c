import { deviceStorage } from '../platform/deviceStorage.ts'
import { randomUuid } from '../platform/randomUuid.ts'

const markKey = 'quenzoSignInBegun'

const atStart = deviceStorage.get(markKey)

/**
 * Call it before everything that may begin a session. The other pages of this device still show the former user, and
 * what they send from here on may arrive in the account of the next one: the browser changes the cookie for all of
 * them, long before the page of who signs in is there.
 */
export const noteSignIn = () => deviceStorage.set(markKey, randomUuid())

export const isSigningIn = () => deviceStorage.get(markKey) !== null

/** For a page that has taken over the device. A sign-in that began after it loaded is somebody else's. */
export function endSignIn() {
  if (deviceStorage.get(markKey) === atStart) deviceStorage.remove(markKey)
}
