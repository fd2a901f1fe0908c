import { useInfiniteQuery, useQuery, useQueryClient } from '@tanstack/react-query'
import type { MarketplacePage } from '../contracts/apps/marketplace/marketplace.ts'
import type { AppTarget } from '../contracts/apps/vocabulary.ts'
import { useApi, useApiClient } from '../transport/api.tsx'
import { errorCode } from '../transport/errorCode.ts'

const pageSize = 20

const nextPage = { getNextPageParam: ({ nextCursor }: MarketplacePage<unknown>) => nextCursor }

interface ListRequest {
  locale: string
  target?: AppTarget
  limit?: number
}

export const useMarketplaceList = (request: ListRequest) =>
  useInfiniteQuery(
    useApi().appMarketplace.list.infiniteQueryOptions({ limit: pageSize, ...request }, nextPage),
  )

export const useMarketplaceDetail = (appId: string, locale: string) =>
  useQuery(
    useApi().appMarketplace.detail.queryOptions(
      { appId, locale },
      {
        enabled: appId !== '',
        // People would wait seven seconds to hear that there is no such App.
        retry: (failures, error) => failures < 3 && errorCode(error) === undefined,
      },
    ),
  )

/** Call it after a refusal: another release may be listed by now, which asks for something else. */
export function useRefreshDetail() {
  const { detail } = useApi().appMarketplace
  const queryClient = useQueryClient()
  return () => void queryClient.invalidateQueries({ queryKey: detail.pathKey() })
}

/** What the list of an App's comments is asked for with. Its place in the cache depends on it. */
export const commentsInput = (appId: string) => ({ appId, limit: pageSize })

export const useMarketplaceComments = (appId: string) =>
  useInfiniteQuery(
    useApi().appMarketplace.comments.list.infiniteQueryOptions(commentsInput(appId), {
      ...nextPage,
      enabled: appId !== '',
    }),
  )

/** The user's installations of these Apps. */
export const useInstallationSummaries = (appIds: string[]) =>
  useQuery(
    useApi().appInstallation.summaries.queryOptions(
      { appIds },
      // A longer list is another question. Until its answer, the installed Apps must not look new.
      { enabled: appIds.length > 0, placeholderData: (summaries) => summaries },
    ),
  )

/** The updates that all of the user's Apps can get, also of those that the list hasn't loaded yet. */
export function usePendingUpdates() {
  const client = useApiClient()
  const { syncUpdates } = useApi().appInstallation
  return useQuery({
    // Below the path of the installations, so that each change of one asks anew.
    queryKey: syncUpdates.mutationKey(),
    queryFn: () => client.appInstallation.syncUpdates.mutate(),
  })
}

export const useInstallationUsage = (installationId = '', isEnabled = true) =>
  useQuery(
    useApi().appInstallation.usage.queryOptions(
      { installationId },
      { enabled: isEnabled && installationId !== '' },
    ),
  )
