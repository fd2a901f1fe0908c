import type { AiCapabilities, DiscoveredModel } from '../../../src/contracts/ai/models.ts'
import { callModelServer, ModelRefusal, type ModelServer } from './ModelServer.ts'

/** Milliseconds: one silent provider would hold up the list of all. */
const patience = 10_000

/** A list that goes on is cut off: a few megabytes of it would hold up everybody. */
const mostModels = 5000

/** Characters. A model with a longer id or name can't be added. */
const [longestId, longestName] = [240, 160]

interface ListedModel {
  id?: unknown
  name?: unknown
  architecture?: { input_modalities?: string[]; output_modalities?: string[] }
  supported_parameters?: string[]
  pricing?: { prompt?: string; completion?: string }
}

/** The models that a server offers, in its order. */
export async function discoverModels(server: ModelServer): Promise<DiscoveredModel[]> {
  const [models, embedders] = await Promise.all([
    listModels(server, '/models'),
    // This one lists its models for embeddings apart.
    server.provider === 'openrouter' ? listModels(server, '/embeddings/models').catch(() => []) : [],
  ])
  const known = new Set(models.map(({ modelKey }) => modelKey))
  return [
    ...models,
    ...embedders
      .filter(({ modelKey }) => !known.has(modelKey))
      .map((model) => ({ ...model, capabilities: { embedding: true } })),
  ]
}

async function listModels(server: ModelServer, path: string): Promise<DiscoveredModel[]> {
  const response = await callModelServer(server, path, { signal: AbortSignal.timeout(patience) })
  const list: { data?: ListedModel[] } = await response.json().catch((error) => {
    if (!(error instanceof SyntaxError)) throw error
  })
  // Such as the page of a web site.
  if (!Array.isArray(list?.data))
    throw new ModelRefusal(response.status, 'There is no list of models at this address.')
  return list.data.slice(0, mostModels).flatMap((model) => {
    if (typeof model?.id !== 'string' || !model.id || model.id.length > longestId) return []
    const pricing = pricingOf(model)
    return {
      modelKey: model.id,
      name: (typeof model.name === 'string' && model.name ? model.name : model.id).slice(0, longestName),
      capabilities: capabilitiesOf(model.id, model),
      ...(pricing && { pricing }),
    }
  })
}

function pricingOf({ pricing }: ListedModel) {
  const perMillion = (price?: string) => {
    const dollars = Number(price) * 1_000_000
    return price !== undefined && Number.isFinite(dollars) && dollars >= 0 ? dollars : undefined
  }
  const [inputPerMillion, outputPerMillion] = [perMillion(pricing?.prompt), perMillion(pricing?.completion)]
  return inputPerMillion === undefined && outputPerMillion === undefined
    ? undefined
    : { inputPerMillion, outputPerMillion }
}

/** Kinds of models that don't chat, by their ids. */
const specialists: [matches: RegExp, capabilities: AiCapabilities][] = [
  [/rerank/, { rerank: true }],
  [/embed|\bbge\b|\be5\b|\bgte\b|minilm|mpnet/, { embedding: true }],
  [/whisper|transcri|sensevoice|\basr\b/, { transcription: true }],
  [/dall-e|image|flux|stable-diffusion|sdxl|kolors|imagen/, { imageGeneration: true }],
  [/tts|speech|moderation|guard|video|davinci|babbage|realtime|audio/, {}],
]

const canSee =
  /vision|-vl\b|vl-|gpt-4o|gpt-4\.1|gpt-5|\bo[34]\b|gemini|claude|llava|pixtral|omni|4\.?5?v\b|gemma-?3|llama-?4/
const canReason =
  /\bo[1-9]\b|gpt-5|reason|think|\br1\b|deepseek|qwen-?3|gemini-(?:2\.5|3)|claude|grok|magistral/

/** What the provider says that a model can do, else what its id tells. */
export function capabilitiesOf(modelKey: string, details: ListedModel = {}): AiCapabilities {
  const id = modelKey.toLowerCase()
  const { architecture, supported_parameters: parameters } = details
  if (!architecture) {
    const specialist = specialists.find(([matches]) => matches.test(id))
    if (specialist) return specialist[1]
  }
  const hasTools = parameters ? parameters.includes('tools') : true
  return {
    chat: true,
    tools: hasTools,
    webSearch: hasTools,
    vision: architecture?.input_modalities?.includes('image') ?? canSee.test(id),
    reasoning: parameters ? parameters.includes('reasoning') : canReason.test(id),
    ...(architecture?.output_modalities?.includes('image') && { imageGeneration: true }),
  }
}
