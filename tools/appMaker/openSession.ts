import { randomBytes, randomUUID } from 'node:crypto'
import { once } from 'node:events'
import { readFileSync, writeFileSync } from 'node:fs'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { WebSocketServer } from 'ws'
import { isPermittedOrigin } from './isPermittedOrigin.ts'

interface Secrets {
  sessionId: string
  pairingToken: string
  /** Of its socket. */
  port: number
}

async function listen(port: number, origins: readonly string[]): Promise<WebSocketServer> {
  const server = new WebSocketServer({
    host: '127.0.0.1',
    port,
    maxPayload: 65_536,
    verifyClient: ({ origin }: { origin: string }) => isPermittedOrigin(origin, origins),
  })
  await once(server, 'listening')
  return server
}

function readSecrets(file: string): Secrets | undefined {
  try {
    return JSON.parse(readFileSync(file, 'utf8'))
  } catch {
    return undefined
  }
}

/** Opens the socket of an App. It stays the same, so that open pages find it again after a restart. */
export async function openSession(folder: string, origins: readonly string[]) {
  const file = join(folder, 'node_modules', '.quenzo-session.json')
  const known = readSecrets(file)
  // The App may run already, in another terminal.
  const again = known && (await listen(known.port, origins).catch(() => undefined))
  if (known && again) return { ...known, server: again }

  const server = await listen(0, origins)
  const { port } = server.address() as AddressInfo
  const secrets = { sessionId: randomUUID(), pairingToken: randomBytes(32).toString('base64url'), port }
  if (!known) writeFileSync(file, JSON.stringify(secrets), { mode: 0o600 })
  return { ...secrets, server }
}
