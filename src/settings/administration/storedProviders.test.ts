import { expect, test } from 'vitest'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { missingEntries, removeProvider, updateProvider } from './storedProviders.ts'

const keys = { clientId: 'quenzo', clientSecret: 'secret' }
const addresses = { authorizationUrl: '', tokenUrl: '', userinfoUrl: 'https://house.example/me' }

test.each([
  ['a known provider needs keys alone', { id: 'github', ...keys, clientId: ' ' }, ['client-id']],
  ['another needs its addresses, too', { id: 'house', ...keys }, ['authorization-url', 'token-url']],
  ['or one where it names them', { id: 'house', ...keys, wellKnown: 'https://house.example' }, []],
])('%s', (_, provider, missing) => {
  expect(missingEntries({ name: '', ...addresses, ...provider })).toEqual(missing)
})

test('of two providers without an id, only the one that was opened is edited or deleted', async () => {
  const house = { id: '', name: 'House', ...addresses, ...keys }
  const club = { ...house, name: 'Club' }
  let oauth2Providers = [house, club]
  fakeProcedures({
    'config.get': () => ({ oauth2Providers }),
    'config.set': ({ value }: { value: typeof oauth2Providers }) => {
      oauth2Providers = value
      return { oauth2Providers }
    },
  })
  await updateProvider(club, { ...club, clientId: 'new' })
  expect(oauth2Providers).toEqual([house, { ...club, clientId: 'new' }])
  await removeProvider(house)
  expect(oauth2Providers).toEqual([{ ...club, clientId: 'new' }])
})
