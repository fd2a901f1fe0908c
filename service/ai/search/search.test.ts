import { afterAll, expect, test } from 'vitest'
import { searchProviderCatalog } from '../../../src/contracts/ai/webSearch.ts'
import { startCallers } from '../../testCallers.ts'
import { searchWeb } from './searchWeb.ts'
import { searchKey, startSearchProviders } from './testSearchProviders.ts'

const { as, database } = startCallers()
const standIn = await startSearchProviders()
afterAll(standIn.close)

const tavily = { provider: 'tavily', apiKey: searchKey, makeActive: true } as const
const find = (userId: string) => searchWeb(database, userId, 'ferry', new AbortController().signal)

test.each(searchProviderCatalog)('$name is asked in its own way', async ({ id, name }) => {
  const ada = as(`ada ${id}`).searchProvider
  await expect(ada.upsert({ provider: id, apiKey: 'wrong', makeActive: true })).rejects.toThrow('Invalid')
  const overview = await ada.upsert({ provider: id, apiKey: searchKey, makeActive: true })
  expect(overview.providers).toEqual([{ id: expect.any(String), provider: id, name, active: true }])
  const rows = await database.selectFrom('searchProvider').selectAll().execute()
  expect(JSON.stringify(rows)).not.toContain(searchKey)
  expect(await find(`ada ${id}`)).toEqual([
    { title: 'Ferry times', url: 'https://ferry.example/times', content: 'The last ferry leaves at nine.' },
  ])
})

test('a provider without searches gives way to the next, if the user wants that', async () => {
  const bob = as('bob').searchProvider
  await bob.upsert(tavily)
  const { providers } = await bob.upsert({ ...tavily, provider: 'exa', makeActive: false })
  expect(providers.map(({ active }) => active)).toEqual([true, false])
  standIn.exhausted.add('tavily')
  await expect(find('bob')).rejects.toThrow('No searches left.')
  await bob.setAutoRotate({ autoRotate: true })
  expect(await find('bob')).toHaveLength(1)
  expect((await bob.overview()).providers.map(({ active }) => active)).toEqual([false, true])
  standIn.exhausted.clear()
})

test('a provider that is added again after a lost answer is there once', async () => {
  const dan = as('dan').searchProvider
  await dan.upsert(tavily)
  expect((await dan.upsert(tavily)).providers).toHaveLength(1)
})

test('an entry keeps its key until it changes its provider, and belongs to one account', async () => {
  const cy = as('cy').searchProvider
  const [{ id } = { id: '' }] = (await cy.upsert(tavily)).providers
  const renamed = { id, name: 'Mine', makeActive: false }
  expect((await cy.upsert({ ...renamed, provider: 'tavily' })).providers[0]?.name).toBe('Mine')
  expect(await find('cy')).toHaveLength(1)
  await expect(cy.upsert({ ...renamed, provider: 'exa' })).rejects.toThrow('key is required')
  const eve = as('eve').searchProvider
  for (const change of [eve.select({ id }), eve.upsert({ ...tavily, id })]) {
    await expect(change).rejects.toThrow('does not exist')
  }
  expect((await cy.delete({ id })).providers).toEqual([])
  // Sent again after a lost answer.
  expect((await cy.delete({ id })).providers).toEqual([])
})
