import { once } from 'node:events'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { SMTPServer } from 'smtp-server'
import { afterAll, expect, test, vi } from 'vitest'
import { openDatabase } from '../database/openDatabase.ts'
import { startService } from '../testService.ts'

const received: { to: string[]; text: string }[] = []
const mailServer = new SMTPServer({
  secure: true,
  onAuth({ username, password }, _, done) {
    if (username === 'notes@example.com' && password === 'pa/ss') done(null, { user: username })
    else done(new Error('Wrong password'))
  },
  onMailFrom({ address }, _, done) {
    done(address === 'notes@example.com' ? null : new Error('Not your address'))
  },
  onRcptTo({ address }, _, done) {
    if (address.startsWith('gone')) done(new Error('No such mailbox, says https://example.com/token'))
    else if (address.startsWith('busy')) done(Object.assign(new Error('Try later'), { responseCode: 451 }))
    else done()
  },
  async onData(stream, { envelope }, done) {
    const content = await text(stream)
    const to = envelope.rcptTo.map(({ address }) => address)
    // Long lines arrive in pieces.
    received.push({ to, text: content.replaceAll('=\r\n', '').replaceAll('=3D', '=') })
    done()
  },
})
mailServer.on('error', () => {})
await once(mailServer.listen(0), 'listening')
afterAll(() => new Promise<void>((resolve) => mailServer.close(resolve)))

const at = (port: number, password = 'pa%2Fss') => ({
  server: `smtps://notes%40example.com:${password}@localhost:${port}`,
  from: 'Notes <notes@example.com>',
})

test('a mailed link arrives once, also if the mail server was away or refused the settings, and what it refuses is logged', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue()
  const service = await startService({ mail: at(1) })
  const ask = async (email: string) => {
    const visitor = await service.visitor().signUp(email)
    const redirectTo = `${service.origin}/reset-password`
    await visitor.post('/api/auth/request-password-reset', { email, redirectTo })
  }
  for (const email of ['old@example.com', 'ada@example.com', 'gone@example.com', 'ben@users.invalid']) {
    await ask(email)
  }
  const database = openDatabase(service.dataFolder)
  await database
    .updateTable('outbox')
    .set({ createdAt: Date.now() - 3_600_000 })
    .where('recipient', '=', 'old@example.com')
    .execute()
  const waiting = { timeout: 30_000 }
  await vi.waitFor(() => expect(log.mock.calls.join()).toMatch(/gone.* was not sent yet/), waiting)

  const { port } = mailServer.server.address() as AddressInfo
  for (const [mail, reason] of [
    [at(port, 'wrong'), 'Wrong password'],
    [{ ...at(port), from: 'ada@example.com' }, 'Not your address'],
  ] as const) {
    await service.restart({ mail })
    await vi.waitFor(
      () => expect(log.mock.calls.join()).toMatch(new RegExp(`gone.* was not sent yet\\. .*${reason}`)),
      waiting,
    )
  }

  await service.restart({ mail: at(port) })
  await vi.waitFor(
    () => expect(log.mock.calls.join()).toMatch(/gone.* was not sent\. .*No such mailbox/),
    waiting,
  )
  await service.restart()
  await ask('busy@example.com')
  await vi.waitFor(() => expect(log.mock.calls.join()).toMatch(/busy.* was not sent yet/), waiting)
  await ask('eve@example.com')
  await vi.waitFor(() => expect(received).toHaveLength(2), waiting)
  expect(received.map(({ to }) => to)).toEqual([['ada@example.com'], ['eve@example.com']])
  expect(received[0]?.text).toContain(`${service.origin}/api/auth/reset-password/`)
  expect(log.mock.calls.join()).not.toMatch(/https?:|pa\/ss|pa%2F/)
  await database.destroy()
  log.mockRestore()
}, 90_000)
