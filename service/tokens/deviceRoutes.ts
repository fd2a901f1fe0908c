import type { IncomingMessage } from 'node:http'
import type { Database } from '../database/openDatabase.ts'
import { answerJson, answerMessage, type Handler, readJson, readLongBody } from '../http/answers.ts'
import type { AddressOf } from '../http/clientAddress.ts'
import { createToken } from './agentTokens.ts'
import { codeMinutes, DeviceSignIns, pollSeconds } from './DeviceSignIns.ts'
import { isSignedIn } from './isSignedIn.ts'

const deviceGrant = 'urn:ietf:params:oauth:grant-type:device_code'

/** Bytes. A form has a few fields, and a million would take seconds to parse. */
const longestForm = 10_000

const readForm = async (request: IncomingMessage) =>
  new URLSearchParams((await readLongBody(request, longestForm)) ?? '')

interface Options {
  database: Database
  /** The public URL. */
  publicOrigin: string
  /** Returns the authenticated user, and the id of their session. */
  signInOf: (request: IncomingMessage) => Promise<{ userId?: string; signInId?: string }>
  addressOf: AddressOf
}

/** Device authorization grant (RFC 8628). */
export function deviceRoutes({ database, publicOrigin, signInOf, addressOf }: Options): Handler {
  const signIns = new DeviceSignIns()

  const begin: Handler = async (request, response) => {
    const form = await readForm(request)
    const clientId = form.get('client_id')
    if (!clientId) return answerJson(response, 400, { error: 'invalid_request' })
    const signIn = signIns.begin(addressOf(request), clientId, form.get('scope') ?? '')
    if (!signIn) return answerJson(response, 503, { error: 'temporarily_unavailable' })
    const page = `${publicOrigin}/activate`
    answerJson(response, 200, {
      device_code: signIn.deviceCode,
      user_code: signIn.userCode,
      verification_uri: page,
      verification_uri_complete: `${page}?code=${signIn.userCode}`,
      expires_in: codeMinutes * 60,
      interval: pollSeconds,
    })
  }

  const giveToken: Handler = async (request, response) => {
    const form = await readForm(request)
    const refuse = (error: string) => answerJson(response, 400, { error })
    if (form.get('grant_type') !== deviceGrant) return refuse('unsupported_grant_type')
    const signIn = signIns.poll(form.get('device_code') ?? '')
    if (!signIn) return refuse('expired_token')
    if (signIn === 'too soon') return refuse('slow_down')
    const { decision, clientName } = signIn
    if (!decision) return refuse('authorization_pending')
    const { userId, signInId, scopes } = decision
    if (scopes.length === 0) return refuse('access_denied')
    // The account may have been deleted, or have a new password because a stranger was signed in.
    if (!(await isSignedIn(database, userId, signInId))) return refuse('access_denied')
    const { token } = await createToken(database, userId, { name: clientName, scopes })
    answerJson(response, 200, { access_token: token, token_type: 'Bearer', scope: scopes.join(' ') })
  }

  const decide: Handler = async (request, response, { pathname }) => {
    const { userId, signInId } = await signInOf(request)
    if (!userId || !signInId) return answerMessage(response, 401, 'Unauthorized')
    const { user_code, grantedScopes } = await readJson(request)
    const isApproval = pathname.endsWith('/approve')
    const granted = isApproval && Array.isArray(grantedScopes) ? grantedScopes : []
    if (isApproval && granted.length === 0) return answerMessage(response, 400, 'Nothing was granted')
    const decision = signIns.decide(String(user_code), { userId, signInId }, granted)
    if (!decision) return answerMessage(response, 404, 'This code does not exist or has expired')
    if (decision.scopes.length > 0 === isApproval) return answerJson(response, 200, {})
    answerMessage(response, 409, 'The device has already received another decision')
  }

  const info: Handler = async (request, response, url) => {
    if (!(await signInOf(request)).userId) return answerMessage(response, 401, 'Unauthorized')
    const signIn = signIns.waiting(url.searchParams.get('user_code') ?? '')
    if (!signIn) return answerMessage(response, 404, 'This code does not exist or has expired')
    const { clientName, requestedScopes } = signIn
    answerJson(response, 200, { clientName, requestedScopes })
  }

  const routes = new Map<string, Handler>([
    ['POST /oauth/device/code', begin],
    ['POST /oauth/token', giveToken],
    ['GET /oauth/device/info', info],
    ['POST /oauth/device/approve', decide],
    ['POST /oauth/device/deny', decide],
  ])
  return (request, response, url) =>
    routes.get(`${request.method} ${url.pathname}`)?.(request, response, url) ??
    answerMessage(response, 404, 'Not found')
}
