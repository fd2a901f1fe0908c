import type { Generated } from 'kysely'
import type { AiFeature } from '../../src/contracts/ai/models.ts'
import type { SearchProviderId } from '../../src/contracts/ai/webSearch.ts'
import type { Flag } from '../database/columns.ts'

/** A user's account at a provider of models. */
interface AiConnectionTable {
  id: string
  ownerId: string
  name: string
  provider: string
  baseURL: string | null
  sealedKey: string
  enabled: Flag
  createdAt: number
}

interface AiModelTable {
  id: string
  connectionId: string
  modelKey: string
  name: string
  capabilitiesJson: string
  enabled: Flag
  createdAt: number
}

/** The model that a user has bound to each feature. No row means no choice yet. */
interface AiBindingTable {
  ownerId: string
  feature: AiFeature
  modelId: string | null
}

/** A prompt that a user keeps as a tool. */
interface AiToolTable {
  id: string
  ownerId: string
  name: string
  description: string | null
  icon: string
  prompt: string
  createdAt: number
}

/** A built-in tool that a user has hidden. */
interface HiddenAiToolTable {
  ownerId: string
  toolId: string
}

interface ConversationTable {
  id: string
  ownerId: string
  title: string
  groupId: string | null
  isPinned: Flag
  /** Higher ones stand above. */
  sortOrder: number
  agentRuntime: string | null
  agentDeviceId: string | null
  createdAt: number
  updatedAt: number
  /** Set if its owner has deleted it, which they can take back for an hour. */
  deletedAt: number | null
}

interface ConversationGroupTable {
  id: string
  ownerId: string
  name: string
  createdAt: number
}

interface ConversationMessageTable {
  conversationId: string
  /** Chosen by the client for questions, so that the same one is stored once. */
  id: string
  position: number
  role: 'system' | 'user' | 'assistant'
  partsJson: string
  /** The text of the notes that came with a question. Only the model reads it. */
  referencePrompt: string
  /** The tool that a question was asked with. */
  toolId: string | null
  eventsJson: string
  /** The turn that an answer belongs to. */
  cloudTurnId: string | null
  /** An answer that has not reached its end, and was not stopped by its reader. */
  isUnfinished: Generated<0 | 1>
  createdAt: number
}

/** A question in whose place another one was asked. Some windows may still show it, and send it again. */
interface ReplacedQuestionTable {
  conversationId: string
  id: string
}

/** The link of a conversation, with what it held when it was last shared. */
interface ConversationShareTable {
  conversationId: string
  token: string
  contentJson: string
  createdAt: number
}

/** What a user's models have done in a month, without any text. */
interface AiUsageTable {
  ownerId: string
  /** Year and month. */
  period: string
  provider: string
  model: string
  feature: string
  requests: number
  tokens: number
}

/** A user's account at a provider of web search. */
interface SearchProviderTable {
  id: string
  ownerId: string
  provider: SearchProviderId
  name: string
  sealedKey: string
  createdAt: number
}

/** How a user's searches go. No row means the usual way. */
interface SearchSettingTable {
  ownerId: string
  /** The provider that is asked first. */
  activeId: string | null
  autoRotate: Flag
  maxResults: number
}

export interface AiTables {
  aiConnection: AiConnectionTable
  aiModel: AiModelTable
  aiBinding: AiBindingTable
  aiTool: AiToolTable
  aiUsage: AiUsageTable
  hiddenAiTool: HiddenAiToolTable
  conversation: ConversationTable
  conversationGroup: ConversationGroupTable
  conversationMessage: ConversationMessageTable
  conversationShare: ConversationShareTable
  replacedQuestion: ReplacedQuestionTable
  searchProvider: SearchProviderTable
  searchSetting: SearchSettingTable
}
