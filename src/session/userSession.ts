import { forgetAppTitles } from '../apps/contributions/forgetAppTitles.ts'
import { hasOtherReader, keepScrollOffsetsOf } from '../feed/list/scrollOffsets.ts'
import { wouldAskBeforeUnload } from '../platform/askBeforeUnload.ts'
import { isSignInPath } from '../platform/bootPath.ts'
import { isPageServed } from '../platform/isPageServed.ts'
import { sleep } from '../platform/sleep.ts'
import { windowMode } from '../platform/windowMode.ts'
import { BaseStore } from '../stores/frame/BaseStore.ts'
import { RootStore } from '../stores/RootStore.ts'
import { isTakenOver, loadDrafts } from '../stores/unsent/loadDrafts.ts'
import { handleUnauthorized } from '../stores/user/handleUnauthorized.ts'
import { type SessionUser, storedToken, tokenOfSession } from '../stores/user/sessionToken.ts'
import { isOpenToVisitors, UserStore } from '../stores/user/UserStore.ts'
import { clearStoredFiles } from '../transfer/export/clearStoredFiles.ts'
import { identifyUser, resetIdentity } from '../transport/analytics.ts'
import { event } from '../transport/event.ts'
import { homeFeedCache } from '../transport/notes/homeFeedCache.ts'
import { onEndedSession } from '../transport/queryClient.ts'
import { adoptDevice, pageUser } from '../transport/session/deviceOwner.ts'
import { copyUnsent, restoreUnsent } from '../transport/session/unsentCopy.ts'
import { addressAfterSignIn } from './screen/addressAfterSignIn.ts'
import { leavePage } from './screen/leavePage.ts'
import { leaveSignInPath } from './screen/leaveSignInPath.ts'

onEndedSession(handleUnauthorized)

/** Loaded once: the session is read again while people write, and what is stored may be older than their words. */
let drafts: Promise<void> | undefined

/** Milliseconds. What the device keeps only helps: damaged, huge or slow, it must not keep the application from opening. */
const patience = 2000

let hasEnded = false
event.on('user:signout', () => {
  hasEnded = true
})

/**
 * Safari shows a page again as it was left. By then other windows may have taken over its drafts, and what it shows may be
 * older than the notes or belong to somebody who has signed out.
 */
async function reloadIfShownAgain({ persisted }: PageTransitionEvent) {
  if (!persisted) return
  const isSignedOut = storedToken().user?.id !== pageUser.get()
  if (isSignedOut) window.location.reload()
  else await reloadIfPossible()
}

/**
 * Without a connection, the browser would show its error page in place of the notes. What only this page has, such as a recording,
 * would be lost.
 */
async function reloadIfPossible() {
  if ((await isPageServed()) && !wouldAskBeforeUnload()) window.location.reload()
}

/** The same words would be in two windows, and be sent from both. */
function reloadIfTakenOver(change: StorageEvent) {
  if (isTakenOver(change)) void reloadIfPossible()
}

/** What somebody else has read here has their tag or folder in its address, and is empty for the next user. */
function leaveFormerAddress() {
  const { origin, pathname, search } = window.location
  const isSignIn = isSignInPath(pathname)
  // The sign-in page leads on, to such an address or to the blog from which people came to sign in.
  const next = isSignIn ? addressAfterSignIn(window.location) : pathname
  if (windowMode(pathname) !== 'main' || isOpenToVisitors(next)) return
  const own = isSignIn ? '' : search
  window.history.replaceState(null, '', addressAfterSignIn({ origin, pathname, search: own }))
}

/** Prepares stores and caches for the user. Resolves when the application may render. Idempotent. */
export async function beginUserSession(user: SessionUser) {
  const late = sleep(patience)
  await restoreUnsent(late)
  const former = pageUser.get()
  // Somebody has signed in from another tab. The stores still contain the previous user's data, or have stopped with the session.
  if (former && (hasEnded || former !== user.id)) {
    leaveSignInPath()
    return leavePage(() => window.location.reload())
  }
  window.addEventListener('pageshow', reloadIfShownAgain)
  window.addEventListener('storage', reloadIfTakenOver)
  adoptDevice(user.id)
  if (hasOtherReader(user.id)) leaveFormerAddress()
  keepScrollOffsetsOf(user.id)
  RootStore.Get(BaseStore).activateSidebarPreference(user.id)
  RootStore.Get(UserStore).tokenData.save(tokenOfSession(user))
  identifyUser(user.id, { email: user.email ?? undefined })
  drafts ??= loadDrafts(late)
  const stored = Promise.all([drafts, homeFeedCache.activate(user.id, late)])
  await Promise.race([stored, late]).catch((error) =>
    console.error('What the device keeps was not restored:', error),
  )
}

export async function endUserSession() {
  RootStore.Get(UserStore).clear()
  keepScrollOffsetsOf('')
  resetIdentity()
  forgetAppTitles()
  await Promise.all([homeFeedCache.deactivate(), clearStoredFiles(), copyUnsent()])
}
