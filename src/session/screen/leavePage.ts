import { normalizePath } from '../../platform/trailingSlash.ts'
import { clearSignup } from './pendingSignup.ts'

/** Never resolves: an action that awaits it stays busy, and cannot be repeated until the new page has loaded. */
export function leavePage(leave: () => void): Promise<never> {
  leave()
  return new Promise(() => {})
}

/** Their addresses hold what somebody came for, and must survive a sign-in on the way. */
const resumedPages = ['/activate']

const addressAfterSignIn = ({ pathname, search }: Location) =>
  resumedPages.includes(normalizePath(pathname)) ? pathname + search : '/'

/** Reloads the application, so that everything starts with the new session. */
export function finishSignIn(): Promise<never> {
  clearSignup()
  return leavePage(() => window.location.assign(addressAfterSignIn(window.location)))
}
