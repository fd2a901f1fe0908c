import { expect, test, vi } from 'vitest'
import { localOrigin, readSettings } from './settings.ts'

const origin = { QUENZO_ORIGIN: 'https://notes.example' }

test.each([
  [{}, true],
  [{ QUENZO_HOST: '::1' }, true],
  [{ QUENZO_HOST: '0.0.0.0' }, false],
  [{ QUENZO_HOST: '0.0.0.0', QUENZO_PRIVATE_MODELS: '1' }, true],
  [origin, false],
  [{ ...origin, QUENZO_HOST: '127.0.0.1' }, false],
])('with %j, models and webhooks may be on this machine: %s', (env, allowed) => {
  expect(readSettings(env).allowsPrivateAddresses).toBe(allowed)
})

test.each([
  ['https://notes.example/', 'https://notes.example'],
  ['http://Notes.example:8080', 'http://notes.example:8080'],
])('%s is the address %s', (QUENZO_ORIGIN, address) => {
  expect(readSettings({ QUENZO_ORIGIN }).publicOrigin).toBe(address)
})

test.each(['notes.example', 'localhost:3333', 'https://'])('%s is refused as an address', (QUENZO_ORIGIN) => {
  expect(() => readSettings({ QUENZO_ORIGIN })).toThrow('must be an address such as https://notes.example')
})

test.each(['99999', '33.5', 'http'])('%s is refused as a port', (PORT) => {
  expect(() => readSettings({ PORT })).toThrow('PORT must be a number')
})

test.each(['mail.example', 'smtps://me:secret/word@mail.example', 'smtps://me:secret#word@mail.example'])(
  '%s is refused as a mail server, without a word of its password',
  (QUENZO_MAIL) => {
    const read = () => readSettings({ QUENZO_MAIL, QUENZO_MAIL_FROM: 'notes@mail.example' })
    expect(read).toThrow('must be an address such as')
    expect(read).not.toThrow('secret')
  },
)

test('a service with limits that are no numbers starts with the usual ones, and says so', () => {
  const told = vi.spyOn(console, 'error').mockImplementation(() => {})
  const env = { QUENZO_MAX_UPLOAD_MB: '2 GB', QUENZO_SIGN_INS_PER_MINUTE: '-1' }
  expect(readSettings(env)).toMatchObject({ maxUploadMegabytes: 1024, signInsPerMinute: 60 })
  expect(told.mock.calls.join()).toMatch(/_MB must be a number, not "2 GB".*_MINUTE must be/)
  told.mockRestore()
})

test.each([
  [{ QUENZO_ORIGIN: 'https://notes.example' }, 'http://localhost:3333'],
  [{ QUENZO_HOST: '0.0.0.0' }, 'http://localhost:3333'],
  [{ QUENZO_HOST: '::' }, 'http://localhost:3333'],
  [{ QUENZO_HOST: '::1', PORT: '80' }, 'http://[::1]:80'],
  [{ QUENZO_HOST: '10.0.0.2' }, 'http://10.0.0.2:3333'],
])('with %j, the service reaches itself at %s', (env, address) => {
  expect(localOrigin(readSettings(env))).toBe(address)
})
