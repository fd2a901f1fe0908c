import { TRPCError } from '@trpc/server'
import type { z } from 'zod'
import type { aiKeyInputs } from '../../../src/contracts/ai/aiInputs.ts'
import type { DiscoveredModel } from '../../../src/contracts/ai/models.ts'
import { findRepeated, insertConnection, ownConnection, updateConnection } from './connections.ts'
import { addFirstModel, tryConnection } from './connectProvider.ts'
import { demoConnection } from './demo/demoModels.ts'
import { discoverModels } from './discoverModels.ts'
import { type Owner, serverOf } from './findModels.ts'
import { inWords } from './inWords.ts'
import type { ModelServer } from './ModelServer.ts'
import { providers } from './providers.ts'

/** Connects a provider, once it has accepted the key. The assistant then works at once. */
export async function saveConnection(owner: Owner, input: z.output<typeof aiKeyInputs.upsert>) {
  const { database, userId, settings } = owner
  const { id, provider, key, baseURL } = input
  const hasAddress = providers.some((known) => known.id === provider && !known.requiresBaseURL)
  if (!baseURL && !hasAddress) {
    throw new TRPCError({ code: 'BAD_REQUEST', message: 'This provider needs an address.' })
  }
  if (id) return changeConnection(owner, { ...input, id })
  const server = serverOf(database, userId, settings, { provider, key, baseURL: baseURL || null })
  const models = await inWords(tryConnection(server))
  const connectionId =
    (await findRepeated(database, userId, input)) ?? (await insertConnection(database, userId, input))
  await addFirstModel(database, userId, connectionId, models)
}

export async function changeConnection(owner: Owner, input: z.output<typeof aiKeyInputs.update>) {
  const { database, userId, settings } = owner
  const before = await ownConnection(database, userId, input.id)
  let models: DiscoveredModel[] = []
  if (input.key !== undefined || input.baseURL !== undefined) {
    const baseURL = input.baseURL === undefined ? before.baseURL : input.baseURL || null
    const connection = { provider: before.provider, key: input.key ?? before.key, baseURL }
    models = await inWords(tryConnection(serverOf(database, userId, settings, connection)))
  }
  await updateConnection(database, userId, input)
  await addFirstModel(database, userId, input.id, models)
}

/** What a connected provider offers now. */
export async function discover(owner: Owner, connectionId: string): Promise<DiscoveredModel[]> {
  const { database, userId, settings } = owner
  if (settings.hasDemoModel && connectionId === demoConnection.id) return demoConnection.models
  const connection = await ownConnection(database, userId, connectionId)
  const server: ModelServer = serverOf(database, userId, settings, connection)
  return inWords(discoverModels(server))
}
