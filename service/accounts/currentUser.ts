import type { IncomingMessage } from 'node:http'
import { fromNodeHeaders } from 'better-auth/node'
import type { Accounts } from './Accounts.ts'

/**
 * Whose session the request's cookie belongs to. Reading it must not renew it: the answer could not carry the
 * renewed cookie, and the user would be signed out in the middle of the week.
 */
export async function currentUser({ auth }: Accounts, request: IncomingMessage) {
  const headers = fromNodeHeaders(request.headers)
  const session = await (await auth).api.getSession({ headers, query: { disableRefresh: true } })
  return session?.user
}
