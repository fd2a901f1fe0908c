import { readyToReload } from '../../platform/beforeReload.ts'
import { translations } from '../../texts/translations.ts'
import { event } from '../event.ts'
import { serviceFetch } from '../serviceFetch.ts'
import { flushPendingSignOut } from './pendingSignOut.ts'
import { requestSession } from './requestSession.ts'
import { isSigningIn } from './signInMark.ts'

interface PageOwner {
  userId: string
  /** Whether the device still names them as its user. */
  ownsDevice: () => boolean
}

let owner: PageOwner | undefined

/** The one user in whose name this page sends requests. */
export const setPageOwner = (user: PageOwner) => {
  owner = user
}

/** A request in the name of this page's user. */
export async function userFetch(address: string | URL | Request, init?: RequestInit): Promise<Response> {
  await assertOwnSession()
  return serviceFetch(address, { ...init, credentials: 'include' })
}

/**
 * Rejects if the session belongs to another user by now: this page would write to their account and show their notes.
 * Asks the service only if another session may have started.
 */
export async function assertOwnSession() {
  // Pages for visitors: the cookie of a user who signed out offline would show them what only that user may see.
  if (!owner) return flushPendingSignOut()
  if (owner.ownsDevice() && !isSigningIn()) return
  const userId = await fetchSessionUser()
  if (userId === owner.userId) return
  if (!userId) throw new Error('Unauthorized')
  // After the caller's error handler has put the user's text back.
  setTimeout(makeRoom)
  throw new Error(translations.t('operation-failed'))
}

/** Loads the page anew for the next user, once everything open has stored what the former one was doing. */
async function makeRoom() {
  event.emit('user:signout')
  await readyToReload()
  window.location.reload()
}

async function fetchSessionUser(): Promise<string | undefined> {
  await flushPendingSignOut()
  const response = await requestSession(serviceFetch)
  if (!response.ok && response.status !== 401) throw new Error(translations.t('operation-failed'))
  const session: { user?: { id: string } } | null = await response.json()
  return session?.user?.id
}
