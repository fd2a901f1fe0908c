import {
  type DevAppSession,
  devAppIdPattern,
  devIdentifier,
  devToken,
  isLoopbackSocket,
} from '../../../contracts/apps/development/devSession.ts'

/** The connection details of an App under development. */
export interface DevPairing {
  transport: string
  sessionId: string
  pairingToken: string
  appId: string
}

/** Builds the URL hash that opens a session's workspace. Browsers don't send hashes to servers, so the token stays local. */
export function buildPairingHash({ transport, sessionId, pairingToken, appId }: DevAppSession): string {
  return `#${new URLSearchParams({ transport, session: sessionId, token: pairingToken, appId })}`
}

/** Throws if the hash is invalid or its socket is not on this machine. */
export function parsePairingHash(hash: string): DevPairing {
  const values = new URLSearchParams(hash.replace(/^#/, ''))
  const read = (name: string) => values.get(name) ?? ''
  const transport = new URL(read('transport'))
  if (!isLoopbackSocket(transport)) throw new Error('Developer transport must use a loopback WebSocket')
  const [sessionId, pairingToken, appId] = [read('session'), read('token'), read('appId')]
  const isValid =
    devIdentifier.safeParse(sessionId).success &&
    devToken.safeParse(pairingToken).success &&
    devAppIdPattern.test(appId)
  if (!isValid) throw new Error('Invalid developer pairing details')
  return { transport: transport.href, sessionId, pairingToken, appId }
}
