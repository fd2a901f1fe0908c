import { expect, test } from 'vitest'
import { missingEntries } from './storedProviders.ts'

const keys = { clientId: 'quenzo', clientSecret: 'secret' }
const addresses = { authorizationUrl: '', tokenUrl: '', userinfoUrl: 'https://house.example/me' }

test.each([
  ['a known provider needs keys alone', { id: 'github', ...keys, clientId: ' ' }, ['client-id']],
  ['another needs its addresses, too', { id: 'house', ...keys }, ['authorization-url', 'token-url']],
  ['or one where it names them', { id: 'house', ...keys, wellKnown: 'https://house.example' }, []],
])('%s', (_, provider, missing) => {
  expect(missingEntries({ name: '', ...addresses, ...provider })).toEqual(missing)
})
