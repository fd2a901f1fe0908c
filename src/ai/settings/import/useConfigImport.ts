import type { AiOverview } from '../../../contracts/ai/models.ts'
import { translations } from '../../../texts/translations.ts'
import { useApiClient } from '../../../transport/api.tsx'
import { useOverviewChange } from '../useOverviewChange.ts'
import type { AiConfigImport } from './readAiConfig.ts'

/** Connects the provider in a configuration, and selects its models for the features. */
export function useConfigImport() {
  const { aiKey } = useApiClient()
  const { changeBindings, changeConnections } = useOverviewChange()

  return async ({ baseUrl, apiKey, llmModel, embeddingModel }: AiConfigImport) => {
    const connectionName = translations.t('imported-ai')
    let overview = await aiKey.upsert.mutate({
      name: connectionName,
      provider: 'custom',
      key: apiKey,
      baseURL: baseUrl,
    })
    // Update the cache now, as the connection is saved even if a later step fails.
    await changeConnections(overview)
    const connection = overview.connections.findLast(
      ({ name, baseURL }) => name === connectionName && baseURL === baseUrl,
    )
    if (!connection) throw new Error('Failed to create provider')
    const connectionId = connection.id

    async function bind(feature: 'chat' | 'embedding', modelKey: string) {
      const saved = connection?.models.find((model) => model.modelKey === modelKey)
      const capabilities = {
        // The service may know that it sees pictures or thinks.
        ...saved?.capabilities,
        ...(modelKey === llmModel && { chat: true, tools: true }),
        ...(modelKey === embeddingModel && { embedding: true }),
      }
      const model = { connectionId, modelKey, name: modelKey, capabilities }
      overview = await aiKey.upsertModel.mutate(model)
      const modelId = modelIn(overview, connectionId, modelKey)
      if (modelId) overview = await aiKey.setBinding.mutate({ feature, modelId })
    }
    if (llmModel) await bind('chat', llmModel)
    if (embeddingModel) await bind('embedding', embeddingModel)
    await changeBindings(overview, { syncServerDefault: llmModel !== '' })
  }
}

const modelIn = ({ connections }: AiOverview, connectionId: string, modelKey: string) =>
  connections.find(({ id }) => id === connectionId)?.models.find((model) => model.modelKey === modelKey)?.id
