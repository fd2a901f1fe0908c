import { expect, test } from 'vitest'
import { readSettings } from './settings.ts'

const origin = { QUENZO_ORIGIN: 'https://notes.example' }

test.each([
  [{}, true],
  [{ QUENZO_HOST: '::1' }, true],
  [{ QUENZO_HOST: '0.0.0.0' }, false],
  [{ QUENZO_HOST: '0.0.0.0', QUENZO_PRIVATE_MODELS: '1' }, true],
  [origin, false],
  [{ ...origin, QUENZO_HOST: '127.0.0.1' }, false],
])('with %j, models may be on this machine: %s', (env, allowed) => {
  expect(readSettings(env).allowsPrivateModels).toBe(allowed)
})
