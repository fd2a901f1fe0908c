import { apiUrl } from '../apiOrigin.ts'
import { userFetch } from '../ownSession.ts'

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

export interface ChatModelOption {
  id: string
  label: string
  name: string
  provider?: string
  supportsThinking?: boolean
  supportsVision?: boolean
  supportsTools?: boolean
  supportsWebSearch?: boolean
}

/** Offered until the service has named its models. The first one is chosen for people who never chose. */
export const DEFAULT_CHAT_MODELS = [
  {
    id: 'deepseek/deepseek-v4-flash-0731',
    label: 'DeepSeek',
    name: 'DeepSeek V4 Flash',
    supportsThinking: true,
    supportsVision: false,
    supportsTools: true,
  },
  {
    id: 'google/gemini-3.7-flash',
    label: 'Gemini',
    name: 'Gemini 3.7 Flash',
    supportsThinking: true,
    supportsVision: true,
    supportsTools: true,
  },
  {
    id: 'qwen/qwen3.5-plus-20260420',
    label: 'Qwen',
    name: 'Qwen3.5 Plus',
    supportsThinking: true,
    supportsVision: true,
    supportsTools: true,
  },
] as const satisfies ChatModelOption[]
