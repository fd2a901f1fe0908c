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
        // Don't retry refusals such as "not found", which would delay the message by seven seconds.
        retry: (failures, error) => failures < 3 && errorCode(error) === undefined,
      },
    ),
  )

/** Call it after a refused installation: a newer release with other permissions may be listed. */
export function useRefreshDetail() {
  const { detail } = useApi().appMarketplace
  const queryClient = useQueryClient()
  return () => void queryClient.invalidateQueries({ queryKey: detail.pathKey() })
}

/** The input of the comments query. Part of its cache key. */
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
      // A longer list has a new cache key. Keep the old data meanwhile, or installed Apps would look new.
      { enabled: appIds.length > 0, placeholderData: (summaries) => summaries },
    ),
  )

/** Available updates for all of the user's Apps, including those on list pages that are not loaded. */
export function usePendingUpdates() {
  const client = useApiClient()
  const { syncUpdates } = useApi().appInstallation
  return useQuery({
    // Within the path of `appInstallation`, so that its mutations invalidate this query.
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
