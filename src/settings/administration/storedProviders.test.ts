import { expect, test } from 'vitest'
import type { OAuth2ProviderConfig } from '../../contracts/settings/userConfig.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { addProvider } from './storedProviders.ts'

test('a provider whose first answer was lost is there once after the second press', async () => {
  let oauth2Providers: OAuth2ProviderConfig[] = []
  let isLost = true
  fakeProcedures({
    'config.get': () => ({ oauth2Providers }),
    'config.set'({ value }: { value: OAuth2ProviderConfig[] }) {
      oauth2Providers = value
      if (isLost) throw new TypeError('No connection')
      return { oauth2Providers }
    },
  })
  const addresses = { tokenUrl: '', userinfoUrl: '' }
  const house = { id: 'house', name: 'The house', clientId: 'quenzo', clientSecret: 'secret', ...addresses }
  await expect(addProvider(house)).rejects.toThrow()
  isLost = false
  await addProvider({ ...house })
  expect(oauth2Providers).toEqual([house])
  // Two may have the same id.
  await addProvider({ ...house, clientId: 'another' })
  expect(oauth2Providers).toHaveLength(2)
})
