import { useQuery } from '@tanstack/react-query'
import type { AiOverview } from '../../contracts/ai/models.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApiClient } from '../../transport/api.tsx'
import type { DiscoveredModels } from './bindings/featureModels.ts'
import { discoveredModelsKey } from './useOverviewChange.ts'

/** Fetches the models of all connected providers. Failed requests count as no models. */
export function useDiscoveredModels(overview: AiOverview | undefined, isWanted: boolean) {
  const { t } = useTranslation()
  const { aiKey } = useApiClient()

  return useQuery({
    queryKey: discoveredModelsKey,
    enabled: isWanted && (overview?.connections.length ?? 0) > 0,
    // Fetched once per visit of the settings, unless the connections change.
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 0,
    async queryFn() {
      const connections = overview?.connections.filter(({ enabled }) => enabled) ?? []
      const discovered: DiscoveredModels = {}
      await Promise.allSettled(
        connections.map(async ({ id }) => {
          discovered[id] = await aiKey.discoverModels.mutate({ connectionId: id })
        }),
      )
      if (connections.length > 0 && Object.keys(discovered).length === 0) {
        RootStore.Get(ToastPlugin).error(t('ai-model-refresh-failed'))
      }
      return discovered
    },
  })
}
