import type { AiCapabilities, AiFeature } from '../../contracts/ai/models.ts'

interface FeatureEntry {
  feature: AiFeature
  icon: string
}

/** The features that people choose models for, in the order in which they are shown. */
export const aiFeatureCatalog: readonly FeatureEntry[] = [
  { feature: 'chat', icon: 'tabler:message-circle' },
  { feature: 'vision', icon: 'tabler:eye' },
  { feature: 'transcription', icon: 'tabler:microphone' },
  { feature: 'imageGeneration', icon: 'tabler:photo' },
  { feature: 'embedding', icon: 'tabler:sparkles' },
  { feature: 'rerank', icon: 'tabler:arrows-sort' },
]

/** Capabilities in the order in which models show them. */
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

type Capability = (typeof modelCapabilities)[number]

/** Searching the web needs tools, so the two change together. */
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

/** What a model can probably do that somebody adds for a purpose. */
export function capabilitiesFor(purpose: AiFeature): AiCapabilities {
  if (purpose === 'vision') return { chat: true, vision: true, tools: true }
  return purpose === 'chat' ? { chat: true, tools: true } : { [purpose]: true }
}
