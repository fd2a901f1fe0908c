import type { ServerResponse } from 'node:http'
import { refuse } from '../sendEvents.ts'
import { chatModelIsGone, findChatModel, hasChatModel, noChatModel, type Owner } from './findModels.ts'
import type { ModelServer } from './ModelServer.ts'

/** The model that a request names, or the default one. Without it, the request is refused. */
export async function findOrRefuse(
  { database, settings, userId }: Owner,
  id: string | undefined,
  response: ServerResponse,
): Promise<ModelServer | undefined> {
  const model = await findChatModel(database, userId, settings, id)
  if (model) return model
  const hasOther = id && (await hasChatModel(database, userId, settings))
  if (hasOther) refuse(response, 404, 'ai_model_not_found', chatModelIsGone)
  else refuse(response, 503, 'chat_not_configured', noChatModel)
  return undefined
}
