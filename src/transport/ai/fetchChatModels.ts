import { apiUrl } from '../apiOrigin.ts'
import { userFetch } from '../ownSession.ts'
import type { ChatModelOption } from './chatModels.ts'

export interface ChatModelCatalog {
  models: ChatModelOption[]
  defaultModelId?: string
  /** What is missing is not available. */
  features?: { transcription?: boolean; imageGeneration?: boolean }
}

/** The models that people may talk to, and what else the service can do with sound and pictures. */
export async function fetchChatModels(): Promise<ChatModelCatalog> {
  const response = await userFetch(apiUrl('/api/chat/models'))
  if (!response.ok) throw new Error(`chat model catalog failed (${response.status})`)
  return response.json()
}
