import { useQueryClient } from '@tanstack/react-query'
import type { AiOverview } from '../../contracts/ai/models.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useApi } from '../../transport/api.tsx'

/** The query key of the providers' models. */
export const discoveredModelsKey = ['discovered-models']

/** Updates the cached overview, which every change of connections, models and bindings returns. */
export function useOverviewChange() {
  const { aiKey, noteIndex } = useApi()
  const queries = useQueryClient()

  async function changeBindings(overview: AiOverview, options?: { syncServerDefault: boolean }) {
    queries.setQueryData(aiKey.overview.queryKey(), overview)
    void queries.invalidateQueries(aiKey.usage.queryFilter())
    void queries.invalidateQueries(noteIndex.status.queryFilter())
    await RootStore.Get(AiStore).reloadChatModels(options)
  }
  async function changeConnections(overview: AiOverview) {
    void queries.resetQueries({ queryKey: discoveredModelsKey })
    await changeBindings(overview)
  }
  return { changeBindings, changeConnections }
}
