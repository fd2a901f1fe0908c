import { translations } from '../texts/translations.ts'
import { settleDueSignOut } from './dueSignOut.ts'
import { requestSession } from './sessionPreload.ts'
import { isSigningIn } from './signInMark.ts'

interface PageOwner {
  userId: string
  /** Whether the device still names them as its user. */
  ownsDevice: () => boolean
}

let owner: PageOwner | undefined

/** From now on this page speaks for one user alone. */
export const speakFor = (user: PageOwner) => {
  owner = user
}

async function askForUser(): Promise<string | undefined> {
  await settleDueSignOut()
  const response = await requestSession()
  if (!response.ok && response.status !== 401) throw new Error(translations.t('operation-failed'))
  const session: { user?: { id: string } } | null = await response.json()
  return session?.user?.id
}

/**
 * Rejects unless the session is that of this page's user: the service would take what they send for somebody else's,
 * and the page would show them somebody else's notes. The session is asked for only where another may have begun.
 */
export async function assureOwnSession() {
  if (!owner || (owner.ownsDevice() && !isSigningIn())) return
  const userId = await askForUser()
  if (userId === owner.userId) return
  if (!userId) throw new Error('Unauthorized')
  // The page goes after whoever waits for the answer has put the text back.
  window.location.reload()
  throw new Error(translations.t('operation-failed'))
}

/** A request in the name of this page's user. */
export async function userFetch(address: string | URL | Request, init?: RequestInit): Promise<Response> {
  await assureOwnSession()
  return fetch(address, { ...init, credentials: 'include' })
}
