import { sql } from 'kysely'
import type { AiFeature, ChatModelCatalog, FeatureBinding } from '../../../src/contracts/ai/models.ts'
import type { Database } from '../../database/openDatabase.ts'
import { fetchOutside } from '../../http/mayBeCalled.ts'
import { fetchTyped } from '../../http/outgoingProxy.ts'
import type { Settings } from '../../settings.ts'
import { demoModels } from './demo/demoModels.ts'
import type { ModelServer } from './ModelServer.ts'
import { providerAddresses } from './providers.ts'
import { countUse } from './usage.ts'

/** What the service's settings say about models. */
export type ModelSettings = Pick<Settings, 'hasDemoModel' | 'allowsPrivateAddresses'>

/** Whose models to use. */
export interface Owner {
  database: Database
  settings: ModelSettings
  userId: string
}

/** For users without one. */
export const noChatModel = 'No chat model is set up. Choose one in Settings, “AI”.'

/** For a chosen model that was deleted or switched off. */
export const chatModelIsGone = 'This model is no longer available. Choose another one.'

interface Connection {
  provider: string
  baseURL: string | null
  key: string | null
}

/** The server of a connection, for one of its models or for none yet. */
export const serverOf = (
  database: Database,
  ownerId: string,
  settings: ModelSettings,
  { provider, baseURL, key }: Connection,
  model = { id: '', name: '', connection: '', modelKey: '', capabilities: {} },
): ModelServer => {
  const address = baseURL ?? providerAddresses[provider] ?? ''
  // Nobody typed it, and only the outgoing proxy may know its name.
  const isKnown = baseURL === null && address.startsWith('https:')
  return {
    ...model,
    provider,
    baseURL: address,
    key: key ?? '',
    fetch: isKnown ? fetch : settings.allowsPrivateAddresses ? fetchTyped : fetchOutside(settings),
    countUse: (feature, tokens) =>
      countUse(database, ownerId, { provider, model: model.modelKey, feature, tokens }),
  }
}

async function isSwitchedOff(database: Database, ownerId: string): Promise<boolean> {
  const row = await database
    .selectFrom('config')
    .select('valueJson')
    .where('ownerId', '=', ownerId)
    .where('key', '=', 'aiEnabled')
    .executeTakeFirst()
  return row?.valueJson === 'false'
}

/** None while the user has switched AI off: nothing then goes to any provider. */
async function usableModels(database: Database, ownerId: string, settings: ModelSettings) {
  if (await isSwitchedOff(database, ownerId)) return []
  const rows = await database
    .selectFrom('aiModel')
    .innerJoin('aiConnection', 'aiConnection.id', 'aiModel.connectionId')
    .select(['aiModel.id', 'aiModel.name', 'provider', 'modelKey', 'capabilitiesJson', 'baseURL'])
    .select('aiConnection.name as connection')
    .select(sql<string | null>`unseal(sealedKey)`.as('key'))
    .where('ownerId', '=', ownerId)
    .where('aiModel.enabled', '=', 1)
    .where('aiConnection.enabled', '=', 1)
    .orderBy('aiConnection.createdAt')
    .orderBy('aiModel.createdAt')
    .execute()
  const models = rows.map(
    ({ capabilitiesJson, baseURL, key, provider, ...model }): ModelServer =>
      serverOf(
        database,
        ownerId,
        settings,
        { baseURL, key, provider },
        { ...model, capabilities: JSON.parse(capabilitiesJson) },
      ),
  )
  return settings.hasDemoModel ? [...models, ...demoModels] : models
}

interface OwnModels {
  models: ModelServer[]
  bindings: FeatureBinding[]
}

async function readOwnModels(
  database: Database,
  ownerId: string,
  settings: ModelSettings,
): Promise<OwnModels> {
  const bindings = await database
    .selectFrom('aiBinding')
    .select(['feature', 'modelId'])
    .where('ownerId', '=', ownerId)
    .execute()
  return { models: await usableModels(database, ownerId, settings), bindings }
}

/** None while the user has switched conversations and writing off. */
function chatModelsIn({ models, bindings }: OwnModels): ModelServer[] {
  const isOff = bindings.some(({ feature, modelId }) => feature === 'chat' && modelId === null)
  return isOff ? [] : models.filter(({ capabilities }) => capabilities.chat)
}

/** Whether any chat model is there, if the one that a request names is not. */
export const hasChatModel = async (...owner: Parameters<typeof chatModelCatalog>) =>
  (await chatModelCatalog(...owner)).models.length > 0

function chatModelIn(own: OwnModels, id?: string): ModelServer | undefined {
  const talking = chatModelsIn(own)
  // What was meant for one provider never goes to another.
  if (id) return talking.find((model) => model.id === id)
  const bound = own.bindings.find(({ feature }) => feature === 'chat')
  return bound ? talking.find((model) => model.id === bound.modelId) : talking[0]
}

function modelFor({ models, bindings }: OwnModels, feature: AiFeature): ModelServer | undefined {
  const binding = bindings.find((other) => other.feature === feature)
  if (binding) return models.find(({ id }) => id === binding.modelId)
  // Sends every note to its provider, so nobody gets it unasked.
  if (feature === 'embedding') return undefined
  return models.find(({ provider, capabilities }) => provider === 'demo' && capabilities[feature])
}

/** The models that a user may talk to, and what else models do for them. */
export async function chatModelCatalog(
  database: Database,
  ownerId: string,
  settings: ModelSettings,
): Promise<ChatModelCatalog> {
  const own = await readOwnModels(database, ownerId, settings)
  const chat = chatModelIn(own)
  const hasSeer = modelFor(own, 'vision') !== undefined
  return {
    models: chatModelsIn(own).map(
      ({ id, name, connection, provider, capabilities: { reasoning, vision, tools, webSearch } }) => ({
        id,
        label: connection,
        name,
        provider,
        supportsThinking: reasoning === true,
        // The model bound to "vision" describes pictures to those that can't see.
        supportsVision: vision === true || hasSeer,
        supportsTools: tools === true,
        supportsWebSearch: webSearch === true,
      }),
    ),
    ...(chat && { defaultModelId: chat.id }),
    features: {
      transcription: modelFor(own, 'transcription') !== undefined,
      imageGeneration: modelFor(own, 'imageGeneration') !== undefined,
    },
  }
}

/** The chosen model if it is still there, or without an id the one bound to "chat". */
export const findChatModel = async (
  database: Database,
  ownerId: string,
  settings: ModelSettings,
  id?: string,
) => chatModelIn(await readOwnModels(database, ownerId, settings), id)

/**
 * The model bound to a feature. Only the demo model is a default: any other would send notes to a provider without
 * consent.
 */
export const findModelFor = async (
  database: Database,
  ownerId: string,
  feature: AiFeature,
  settings: ModelSettings,
) => modelFor(await readOwnModels(database, ownerId, settings), feature)
