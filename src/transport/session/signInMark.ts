import { deviceStorage } from '../../platform/deviceStorage.ts'
import { randomUuid } from '../../platform/randomUuid.ts'

/** The ids of the pages in which somebody is signing in, separated by spaces. */
const storageKey = 'quenzoSignInBegun'

const readPages = () => deviceStorage.get(storageKey)?.split(' ') ?? []

function writePages(pages: readonly string[]) {
  if (pages.length > 0) deviceStorage.set(storageKey, pages.join(' '))
  else deviceStorage.remove(storageKey)
}

const thisPage = randomUuid()
const pagesAtLoad = readPages()

/**
 * Call it before every request that may start a session. Other tabs still show the former user, but share the cookie:
 * from here on, what they send may end up in the next user's account.
 */
export const markSignIn = () => writePages([...new Set([...readPages(), thisPage])])

/** Call it when the service has refused the sign-in: until then, other tabs check the session before each request. */
export const unmarkSignIn = () => writePages(readPages().filter((page) => page !== thisPage))

/** Sends a request that may start a session. */
export async function sendSignIn(send: () => Promise<Response>): Promise<Response> {
  markSignIn()
  const response = await send()
  if (response.status >= 400 && response.status < 500) unmarkSignIn()
  return response
}

export const isSigningIn = () => deviceStorage.get(storageKey) !== null

/** For the page that the new user opens. A mark set since it loaded belongs to another sign-in, and stays. */
export const clearSignInMark = () => writePages(readPages().filter((page) => !pagesAtLoad.includes(page)))
