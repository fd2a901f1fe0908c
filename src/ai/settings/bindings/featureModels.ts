import type {
  AiCapabilities,
  AiConnection,
  AiFeature,
  AiOverview,
  DiscoveredModel,
} from '../../../contracts/ai/models.ts'

/** A model that can be chosen for a feature. */
export interface Candidate extends DiscoveredModel {
  connectionId: string
  connectionName: string
  provider: string
  /** Undefined for a model that is offered by the provider but not saved. */
  savedId?: string
}

export interface CandidateGroup {
  connection: AiConnection
  models: Candidate[]
}

/** The offered models by connection id. */
export type DiscoveredModels = Record<string, DiscoveredModel[]>

/** Returns the models that support a feature, offered and saved ones. */
export function candidatesFor(
  feature: AiFeature,
  { connections }: AiOverview,
  discovered: DiscoveredModels,
): CandidateGroup[] {
  return connections
    .filter(({ enabled }) => enabled)
    .map((connection) => ({
      connection,
      models: modelsOf(connection, discovered[connection.id] ?? []).filter(
        ({ capabilities }) => capabilities[feature],
      ),
    }))
    .filter(({ models }) => models.length > 0)
}

function modelsOf(connection: AiConnection, discovered: readonly DiscoveredModel[]): Candidate[] {
  const origin = {
    connectionId: connection.id,
    connectionName: connection.name,
    provider: connection.provider,
  }
  const models = new Map<string, Candidate>(
    discovered.map((model) => [model.modelKey, { ...model, ...origin }]),
  )
  for (const { id, modelKey, name, capabilities, enabled } of connection.models) {
    if (!enabled) continue
    const offered = models.get(modelKey)
    // The user's settings override the provider's.
    const merged: AiCapabilities = { ...offered?.capabilities, ...capabilities }
    models.set(modelKey, {
      ...offered,
      ...origin,
      modelKey,
      name: offered?.name || name,
      capabilities: merged,
      savedId: id,
    })
  }
  return [...models.values()]
}

/** Returns a feature's current model, or undefined if it is disabled or no longer supports the feature. */
export function currentModel(
  feature: AiFeature,
  { bindings }: AiOverview,
  groups: readonly CandidateGroup[],
): Candidate | undefined {
  const modelId = bindings.find((binding) => binding.feature === feature)?.modelId
  return groups.flatMap(({ models }) => models).find(({ savedId }) => modelId && savedId === modelId)
}

/** Formats a price in dollars per million tokens. */
export function formatModelPrice(price: number | undefined): string {
  if (price === undefined) return '—'
  if (price === 0) return '$0'
  const decimals = price < 0.01 ? 4 : price < 1 ? 3 : 2
  return `$${price.toFixed(decimals)}`
}
