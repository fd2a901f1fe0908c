import { loadUserSession } from '../../../screens/loadUserSession.ts'
import { authClient } from '../../../transport/session/auth.ts'

/** Starts the owner's session, which public pages lack. Without it, the stores have neither notes nor drafts. */
export async function beginOwnerSession() {
  const [{ data }, { beginUserSession }] = await Promise.all([authClient.getSession(), loadUserSession()])
  // Without a session, the client resolves to null instead of rejecting.
  if (!data) throw new Error('No session')
  await beginUserSession(data.user)
}
