import type { IncomingMessage } from 'node:http'
import { fromNodeHeaders } from 'better-auth/node'
import type { Accounts } from './Accounts.ts'

/**
 * Returns the user of the request's session. Must not refresh it: the response can't carry the new cookie, which would
 * sign the user out within the week.
 */
export async function currentUser({ auth }: Accounts, request: IncomingMessage) {
  const headers = fromNodeHeaders(request.headers)
  const session = await (await auth).api.getSession({ headers, query: { disableRefresh: true } })
  return session?.user
}
