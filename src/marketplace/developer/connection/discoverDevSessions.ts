import {
  DEV_SERVER_PORT,
  type DevAppSession,
  devSessionList,
} from '../../../contracts/apps/development/devSession.ts'

/** Timeout for the whole response, in milliseconds. */
const deadline = 750

/** Returns the Apps under development on this machine, or an empty list if there is no valid response. */
export async function discoverDevSessions(): Promise<DevAppSession[]> {
  try {
    const response = await fetch(`http://127.0.0.1:${DEV_SERVER_PORT}/v1/apps`, {
      headers: { accept: 'application/json' },
      signal: AbortSignal.timeout(deadline),
    })
    return response.ok ? devSessionList.parse(await response.json()).apps : []
  } catch {
    return []
  }
}

/** Whether two lists contain the same sessions in the same order. */
export const sameDevSessions = (a: readonly DevAppSession[], b: readonly DevAppSession[]) =>
  a.length === b.length &&
  a.every((session, index) => {
    const other = b[index]
    return (
      session.appId === other?.appId &&
      session.sessionId === other.sessionId &&
      session.pairingToken === other.pairingToken &&
      session.transport === other.transport
    )
  })
