import {
  type DevAppSession,
  devAppIdPattern,
  devIdentifier,
  devToken,
  isLoopbackSocket,
} from '../../../contracts/apps/development/devSession.ts'

/** How a page reaches an App under development. */
export interface DevPairing {
  transport: string
  sessionId: string
  pairingToken: string
  appId: string
}

/** The hash of the workspace's address for a session. Servers never see a hash, so its secret stays here. */
export function buildPairingHash({ transport, sessionId, pairingToken, appId }: DevAppSession): string {
  return `#${new URLSearchParams({ transport, session: sessionId, token: pairingToken, appId })}`
}

/** Throws if the hash doesn't lead to a socket on this machine. */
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
