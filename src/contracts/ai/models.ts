export const aiFeatures = [
  'chat',
  'vision',
  'embedding',
  'rerank',
  'transcription',
  'imageGeneration',
] as const

/** What a model is bound to do. */
export type AiFeature = (typeof aiFeatures)[number]

export const aiCapabilities = [
  'chat',
  'vision',
  'tools',
  'reasoning',
  'webSearch',
  'embedding',
  'rerank',
  'transcription',
  'imageGeneration',
] as const

/** What a model can do. A missing one it can't. */
export type AiCapabilities = { [Capability in (typeof aiCapabilities)[number]]?: boolean }

export interface AiModel {
  id: string
  /** The provider's own id of the model. */
  modelKey: string
  name: string
  capabilities: AiCapabilities
  enabled: boolean
}

/** A user's account at a provider. Its key is never read back. */
export interface AiConnection {
  id: string
  name: string
  provider: string
  baseURL?: string
  enabled: boolean
  /** Belongs to the service, and can't be changed. */
  isBuiltIn?: boolean
  models: AiModel[]
}

export interface FeatureBinding {
  feature: AiFeature
  /** Null where the feature is switched off. */
  modelId: string | null
}

export interface AiOverview {
  connections: AiConnection[]
  bindings: FeatureBinding[]
}

/** A model that people can choose for a conversation. A missing flag is off. */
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

export interface ChatModelCatalog {
  models: ChatModelOption[]
  defaultModelId?: string
  /** A missing feature is not available. */
  features?: { transcription?: boolean; imageGeneration?: boolean }
}

/** A provider that people can connect. */
export interface AiProviderCatalogEntry {
  id: string
  label: string
  /** Works without a key, like models on one's own machine. */
  keyless?: boolean
  requiresBaseURL?: boolean
  defaultBaseURL?: string
  /** What to begin a sign-in at the provider with, where that is possible. */
  oauth?: string
}

/** A model that a provider offers. */
export interface DiscoveredModel {
  modelKey: string
  name: string
  capabilities: AiCapabilities
  /** US dollars. */
  pricing?: { inputPerMillion?: number; outputPerMillion?: number }
}

/** What a user's models have done in a month. */
export interface AiUsageReport {
  /** Year and month. */
  period: string
  tokens: number
  requests: number
  breakdown: { provider: string; model: string; feature: string; tokens: number }[]
}
