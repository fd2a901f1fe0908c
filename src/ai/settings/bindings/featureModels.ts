import type {
  AiCapabilities,
  AiConnection,
  AiFeature,
  AiOverview,
  DiscoveredModel,
} from '../../../contracts/ai/models.ts'

/** A model that may serve a feature. */
export interface Candidate extends DiscoveredModel {
  connectionId: string
  connectionName: string
  provider: string
  /** Missing for a model that the provider offers and nobody has saved. */
  savedId?: string
}

export interface CandidateGroup {
  connection: AiConnection
  models: Candidate[]
}

/** By connection. */
export type DiscoveredModels = Record<string, DiscoveredModel[]>

/** The models that can serve a feature: those that the providers offer, and the saved ones. */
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
    // What people have set about a model holds over what its provider says.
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

/** The model that serves a feature. None if it was switched off, or can't serve it any more. */
export function currentModel(
  feature: AiFeature,
  { bindings }: AiOverview,
  groups: readonly CandidateGroup[],
): Candidate | undefined {
  const modelId = bindings.find((binding) => binding.feature === feature)?.modelId
  return groups.flatMap(({ models }) => models).find(({ savedId }) => modelId && savedId === modelId)
}

/** Dollars for a million tokens. */
export function formatModelPrice(price: number | undefined): string {
  if (price === undefined) return '—'
  if (price === 0) return '$0'
  const decimals = price < 0.01 ? 4 : price < 1 ? 3 : 2
  return `$${price.toFixed(decimals)}`
}
