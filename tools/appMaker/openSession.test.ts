/*
 * Runs openSession against a temporary folder with real sockets: first which origins may connect,
 * then which session a second and a third start get. The steps share the file that the first call
 * writes, so their order matters.
 */
import { once } from 'node:events'
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { WebSocket } from 'ws'
import { openSession } from './openSession.ts'

const folder = mkdtempSync(join(tmpdir(), 'quenzo-session-'))
// openSession writes its file here, and writing a file does not create the folder.
mkdirSync(join(folder, 'node_modules'))
afterAll(() => rmSync(folder, { recursive: true }))

async function connect(port: number, origin: string): Promise<boolean> {
  const socket = new WebSocket(`ws://127.0.0.1:${port}/`, { origin })
  // A refused handshake emits an error, which makes once reject and so yields false.
  const isOpen = await once(socket, 'open').then(
    () => true,
    () => false,
  )
  // An error that comes after once has let go would otherwise have no listener and be thrown.
  socket.on('error', () => undefined).terminate()
  return isOpen
}

test('an App is open to pages of this machine and to named ones, and is found again after a restart', async () => {
  const open = () => openSession(folder, ['https://notes.example'])
  const { server, ...first } = await open()
  expect(await connect(first.port, 'http://localhost:3333')).toBe(true)
  expect(await connect(first.port, 'https://notes.example')).toBe(true)
  expect(await connect(first.port, 'https://evil.example')).toBe(false)
  // Begins like a local name but is another host.
  expect(await connect(first.port, 'http://localhost.evil.example')).toBe(false)

  // In a second terminal it is another session, which the first one outlives.
  const { server: other, ...second } = await open()
  expect(second.sessionId).not.toBe(first.sessionId)
  server.close()
  other.close()
  // The old port must be free again, or the third start would get a new session as the second did.
  await once(server, 'close')
  const { server: again, ...third } = await open()
  // Equal down to the port, since the second session has not overwritten the stored one.
  expect(third).toEqual(first)
  again.close()
})
