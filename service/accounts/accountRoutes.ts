import { fromNodeHeaders, toNodeHandler } from 'better-auth/node'
import { markerToken, type TokenData } from '../../src/contracts/accounts/tokenData.ts'
import { answerJson, answerMessage, type Handler, readJson } from '../http/answers.ts'
import type { AddressOf } from '../http/clientAddress.ts'
import { opensPage } from '../http/opensPage.ts'
import type { Accounts } from './Accounts.ts'
import { currentUser } from './currentUser.ts'

const sessionDays = 7

/** Bytes. A form of the accounts holds a few hundred. */
const longestBody = 100_000

/** Characters. The library's patterns take the square of a path's length, and its limits keep each path for a minute. */
const longestPath = 1000

interface SessionUser {
  id: string
  name: string
  email: string
  image?: string | null
  role?: string | null
}

function tokenDataOf(user: SessionUser): TokenData {
  return {
    token: markerToken(user.id),
    user: {
      id: user.id,
      name: user.name || user.email,
      nickname: user.name,
      image: user.image ?? '',
      role: user.role ?? 'user',
      email: user.email,
    },
    expires: new Date(Date.now() + sessionDays * 86_400_000).toISOString(),
  }
}

/** Handles /api/auth: the library's endpoints and two of the client's own. */
export function accountRoutes(accounts: Accounts, addressOf: AddressOf): Handler {
  const library = toNodeHandler(async (request: Request) => (await accounts.auth).handler(request))

  const profile: Handler = async (request, response) => {
    const user = await currentUser(accounts, request)
    // A link can hand a page another user's token, which the page then sends here.
    const [, token] = /^Bearer\s+(\S+)$/i.exec(request.headers.authorization ?? '') ?? []
    const isOwn = user && (!token || token === markerToken(user.id))
    if (isOwn) answerJson(response, 200, tokenDataOf(user))
    else answerMessage(response, 401, 'Unauthorized')
  }

  const verifyCode: Handler = async (request, response) => {
    const { userId, code } = await readJson(request)
    const headers = fromNodeHeaders(request.headers)
    const auth = await accounts.auth
    const pendingUser = await auth.api.pendingTwoFactorUser({ headers })
    if (!pendingUser || pendingUser !== userId) {
      return answerMessage(response, 403, 'No sign-in of this account is waiting for a code')
    }
    const verified = await auth.api.verifyTOTP({ headers, body: { code: String(code) }, asResponse: true })
    const answer = await verified.json()
    // The library sets the session cookie, or clears the pending sign-in after too many attempts.
    response.setHeader('set-cookie', verified.headers.getSetCookie())
    if (verified.ok) answerJson(response, 200, tokenDataOf(answer.user))
    else answerMessage(response, verified.status, answer.message)
  }

  return (request, response, url) => {
    // The library itself has no limit.
    const { 'content-length': length = '0', 'transfer-encoding': encoding } = request.headers
    if (encoding || Number(length) > longestBody || url.pathname.length > longestPath) {
      return answerMessage(response, 413, 'This request is too long')
    }
    // Each proxy on the way may have added its own.
    const [protocol = ''] = String(request.headers['x-forwarded-proto'] ?? 'http').split(',')
    if (!/^https?$/.test(protocol)) return answerMessage(response, 400, 'This address cannot be read')
    request.headers['x-forwarded-proto'] = protocol
    // Rate limits count by address, so a client must not choose its own.
    request.headers['x-forwarded-for'] = addressOf(request)
    const route = `${request.method} ${url.pathname}`
    if (route === 'GET /api/auth/profile') return profile(request, response, url)
    if (route === 'POST /api/auth/verify-2fa') return verifyCode(request, response, url)
    // The mailed link signs in its reader. As an image in a note, it would sign all readers in as the note's author.
    if (url.pathname.includes('/verify-email') && !opensPage(request)) {
      return answerMessage(response, 403, 'Open this link in a browser')
    }
    return library(request, response)
  }
}
