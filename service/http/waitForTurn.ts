import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Socket } from 'node:net'

/** Browsers and proxies only send their next request when they have the answer. */
const mostWaiting = 100

const connections = new WeakMap<Socket, { waiting: number; last?: Promise<void> }>()

/**
 * Resolves when the earlier answers of the connection are sent, with false if it has ended meanwhile. A single packet can
 * hold a thousand requests, and all their answers would be in memory at once.
 */
export async function waitForTurn({ socket }: IncomingMessage, response: ServerResponse): Promise<boolean> {
  const connection = connections.get(socket) ?? { waiting: 0 }
  connections.set(socket, connection)
  connection.waiting++
  if (connection.waiting > mostWaiting) socket.destroy()
  const before = connection.last
  connection.last = new Promise((resolve) => {
    response.once('close', () => {
      connection.waiting--
      resolve()
    })
  })
  await before
  return !socket.destroyed
}
