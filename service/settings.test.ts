import { expect, test } from 'vitest'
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

test.each([{ PORT: '99999' }, { QUENZO_MAX_UPLOAD_MB: '2 GB' }, { QUENZO_SIGN_INS_PER_MINUTE: '-1' }])(
  '%j is refused as a number',
  (env) => {
    expect(() => readSettings(env)).toThrow('must be a number, not')
  },
)

test.each([
  [{ QUENZO_ORIGIN: 'https://notes.example' }, 'http://localhost:3333'],
  [{ QUENZO_HOST: '0.0.0.0' }, 'http://localhost:3333'],
  [{ QUENZO_HOST: '::' }, 'http://localhost:3333'],
  [{ QUENZO_HOST: '::1', PORT: '80' }, 'http://[::1]:80'],
  [{ QUENZO_HOST: '10.0.0.2' }, 'http://10.0.0.2:3333'],
])('with %j, the service reaches itself at %s', (env, address) => {
  expect(localOrigin(readSettings(env))).toBe(address)
})
