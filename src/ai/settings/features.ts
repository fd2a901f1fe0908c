import type { AiCapabilities, AiFeature } from '../../contracts/ai/models.ts'

interface FeatureEntry {
  feature: AiFeature
  icon: string
}

/** The features with a selectable model, in display order. */
export const aiFeatureCatalog: readonly FeatureEntry[] = [
  { feature: 'chat', icon: 'tabler:message-circle' },
  { feature: 'vision', icon: 'tabler:eye' },
  { feature: 'transcription', icon: 'tabler:microphone' },
  { feature: 'imageGeneration', icon: 'tabler:photo' },
  { feature: 'embedding', icon: 'tabler:sparkles' },
  { feature: 'rerank', icon: 'tabler:arrows-sort' },
]

/** Capabilities in display order. */
export const modelCapabilities = [
  'chat',
  'vision',
  'tools',
  'webSearch',
  'reasoning',
  'transcription',
  'imageGeneration',
  'embedding',
  'rerank',
] as const satisfies (keyof AiCapabilities)[]

export type Capability = (typeof modelCapabilities)[number]

/** Changes a capability. Web search needs tools, so these two are kept consistent. */
export function withCapability(
  capabilities: AiCapabilities,
  changed: Capability,
  isOn: boolean,
): AiCapabilities {
  return {
    ...capabilities,
    [changed]: isOn,
    ...(changed === 'webSearch' && isOn && { tools: true }),
    ...(changed === 'tools' && !isOn && { webSearch: false }),
  }
}

/** Returns the likely capabilities of a model that is added for a feature. */
export function capabilitiesFor(purpose: AiFeature): AiCapabilities {
  if (purpose === 'vision') return { chat: true, vision: true, tools: true }
  return purpose === 'chat' ? { chat: true, tools: true } : { [purpose]: true }
}
