import type { IncomingMessage } from 'node:http'
import { fromNodeHeaders } from 'better-auth/node'
import type { Accounts } from './Accounts.ts'

/**
 * Returns the request's session and its user. Must not refresh it: the response can't carry the new cookie, which would
 * sign the user out within the week.
 */
export async function currentSession({ auth }: Accounts, request: IncomingMessage) {
  const headers = fromNodeHeaders(request.headers)
  return (await auth).api.getSession({ headers, query: { disableRefresh: true } })
}

export const currentUser = async (accounts: Accounts, request: IncomingMessage) =>
  (await currentSession(accounts, request))?.user
