import type { DiscoveredModel } from '../../../src/contracts/ai/models.ts'
import type { Database } from '../../database/openDatabase.ts'
import { setBinding, upsertModel } from './connections.ts'
import { discoverModels } from './discoverModels.ts'
import { callModelServer, ModelRefusal, type ModelServer } from './ModelServer.ts'

/** Milliseconds. A model at home may have to load first. */
const patience = 30_000

/**
 * Tries a key with a request that needs one: some providers list their models to anybody. Returns the models. Rejects with
 * the provider's words if it refuses the key, or can't be reached.
 */
export async function tryConnection(server: ModelServer): Promise<DiscoveredModel[]> {
  const models = await discoverModels(server).catch(async (error) => {
    if (!(error instanceof ModelRefusal) || ![200, 404].includes(error.status)) throw error
    await refuseWithoutVersion(server)
    if (error.status === 200) throw error
    // Some servers have no list.
    return []
  })
  const model = goodChatModel(models)
  if (!model) return models
  const messages = [{ role: 'user', content: 'Hi' }]
  await callModelServer(server, '/chat/completions', {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ model: model.modelKey, messages, max_tokens: 1 }),
    signal: AbortSignal.timeout(patience),
  }).catch((error) => {
    // The account may be empty, or the model want other members: the key is good.
    if (!(error instanceof ModelRefusal) || [0, 401, 403].includes(error.status)) throw error
  })
  return models
}

/** People leave out the "/v1" in the address of a model at home, and would be connected without any model. */
async function refuseWithoutVersion(server: ModelServer) {
  const baseURL = `${server.baseURL.replace(/\/$/, '')}/v1`
  const models = await discoverModels({ ...server, baseURL }).catch(() => [])
  if (models.length > 0) throw new ModelRefusal(404, `The models of this server are at ${baseURL}`)
}

/** Words in the ids of models that answer well, the better ones first. */
const goodModels = [
  ...['gpt-5', 'claude-sonnet', 'gemini-3', 'gemini-2.5', 'deepseek-chat', 'deepseek-v', 'gpt-4.1', 'gpt-4o'],
  ...['qwen3', 'qwen', 'llama', 'mistral', 'gemma'],
]

/** Previews, free ones with limits, and those that answer elsewhere than in chats, or call no tools. */
const lastChoice = /preview|free|beta|exp|codex|search|chat-latest|-pro\b/

/** A model to begin with. */
export function goodChatModel(models: readonly DiscoveredModel[]): DiscoveredModel | undefined {
  const rank = ({ modelKey }: DiscoveredModel) => {
    const id = modelKey.toLowerCase()
    const place = goodModels.findIndex((word) => id.includes(word))
    return (place < 0 ? goodModels.length : place) + (lastChoice.test(id) ? 100 : 0)
  }
  return models.filter(({ capabilities }) => capabilities.chat).toSorted((a, b) => rank(a) - rank(b))[0]
}

/** Gives a connection without models a good one, and lets the assistant work with it if nobody has chosen another. */
export async function addFirstModel(
  database: Database,
  ownerId: string,
  connectionId: string,
  models: readonly DiscoveredModel[],
) {
  const bound = await database
    .selectFrom('aiBinding')
    .select('feature')
    .where('ownerId', '=', ownerId)
    .where('feature', '=', 'chat')
    .executeTakeFirst()
  const added = await database
    .selectFrom('aiModel')
    .select('id')
    .where('connectionId', '=', connectionId)
    .executeTakeFirst()
  const model = goodChatModel(models)
  if (!model || (bound && added)) return
  const { modelKey, name, capabilities } = model
  const modelId = await upsertModel(database, ownerId, { connectionId, modelKey, name, capabilities })
  if (!bound) await setBinding(database, ownerId, { feature: 'chat', modelId })
}
