import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import type { z } from 'zod'
import type { searchProviderInputs } from '../../../src/contracts/ai/aiInputs.ts'
import {
  findSearchProvider,
  type SearchProviderId,
  type SearchProviderOverview,
  searchResultLimits,
} from '../../../src/contracts/ai/webSearch.ts'
import type { Database } from '../../database/openDatabase.ts'
import { inWords } from '../models/inWords.ts'
import { ModelRefusal } from '../models/ModelServer.ts'
import { askSearchProvider } from './searchAdapters.ts'

export async function readSearchProviders(
  database: Database,
  ownerId: string,
): Promise<SearchProviderOverview> {
  const providers = await database
    .selectFrom('searchProvider')
    .select(['id', 'provider', 'name'])
    .where('ownerId', '=', ownerId)
    .orderBy('createdAt')
    .execute()
  const setting = await database
    .selectFrom('searchSetting')
    .select(['activeId', 'autoRotate', 'maxResults'])
    .where('ownerId', '=', ownerId)
    .executeTakeFirst()
  // The active one may have been deleted.
  const activeId = setting?.activeId ?? providers[0]?.id
  return {
    providers: providers.map((provider) => ({ ...provider, active: provider.id === activeId })),
    autoRotate: setting?.autoRotate === 1,
    maxResults: setting?.maxResults ?? searchResultLimits.usual,
  }
}

/** Saves a provider, once it has accepted the key. */
export async function saveSearchProvider(
  database: Database,
  ownerId: string,
  { id, provider, apiKey, makeActive, ...input }: z.output<typeof searchProviderInputs.upsert>,
) {
  const saved = id === undefined ? undefined : await ownSearchProvider(database, ownerId, id)
  if (!apiKey && saved?.provider !== provider) {
    throw new TRPCError({ code: 'BAD_REQUEST', message: 'key is required' })
  }
  if (apiKey) await inWords(tryKey(provider, apiKey))
  const values = {
    provider,
    name: input.name ?? findSearchProvider(provider)?.name ?? provider,
    ...(apiKey && { sealedKey: sql<string>`seal(${apiKey})` }),
  }
  // After a lost answer, people add the same again.
  const repeated = await database
    .selectFrom('searchProvider')
    .select('id')
    .where('ownerId', '=', ownerId)
    .where('provider', '=', provider)
    .where(sql`unseal(sealedKey)`, '=', apiKey ?? null)
    .executeTakeFirst()
  const savedId = saved?.id ?? repeated?.id ?? randomUUID()
  await database
    .insertInto('searchProvider')
    .values({ sealedKey: '', ...values, id: savedId, ownerId, createdAt: Date.now() })
    .onConflict((conflict) => conflict.column('id').doUpdateSet(values))
    .execute()
  if (makeActive) await changeSearchSetting(database, ownerId, { activeId: savedId })
}

/** What providers answer to a good key whose searches are used up. */
const exhausted = [402, 429, 432, 433]

async function tryKey(provider: SearchProviderId, key: string) {
  await askSearchProvider(provider, { query: 'news', count: 1, key }).catch((error) => {
    if (!(error instanceof ModelRefusal) || !exhausted.includes(error.status)) throw error
  })
}

export async function selectSearchProvider(database: Database, ownerId: string, id: string) {
  await ownSearchProvider(database, ownerId, id)
  await changeSearchSetting(database, ownerId, { activeId: id })
}

export const deleteSearchProvider = (database: Database, ownerId: string, id: string) =>
  database.deleteFrom('searchProvider').where('ownerId', '=', ownerId).where('id', '=', id).execute()

interface SearchSetting {
  activeId: string
  autoRotate: boolean
  maxResults: number
}

export async function changeSearchSetting(
  database: Database,
  ownerId: string,
  change: Partial<SearchSetting>,
) {
  await database
    .insertInto('searchSetting')
    .values({ activeId: null, autoRotate: false, maxResults: searchResultLimits.usual, ...change, ownerId })
    .onConflict((conflict) => conflict.column('ownerId').doUpdateSet(change))
    .execute()
}

export const ownSearchProvider = (database: Database, ownerId: string, id: string) =>
  database
    .selectFrom('searchProvider')
    .select(['id', 'provider', sql<string>`unseal(sealedKey)`.as('key')])
    .where('ownerId', '=', ownerId)
    .where('id', '=', id)
    .executeTakeFirstOrThrow(
      () => new TRPCError({ code: 'NOT_FOUND', message: 'This search provider does not exist.' }),
    )
