import type { InfiniteData, QueryClient } from '@tanstack/react-query'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import type {
  MarketplaceApp,
  MarketplaceAppDetail,
  MarketplaceComment,
  MarketplacePage,
} from '../contracts/apps/marketplace/marketplace.ts'
import { useApi } from '../transport/api.tsx'
import { commentsInput } from './marketplaceQueries.ts'

type Api = ReturnType<typeof useApi>
type Pages<Item> = InfiniteData<MarketplacePage<Item>>

const withNewComment = <App extends MarketplaceApp>(app: App): App => ({
  ...app,
  stats: { ...app.stats, commentCount: app.stats.commentCount + 1 },
})

/** Adds a new comment to the cached list, and increases the cached comment counts of its App. */
export function insertMarketplaceComment(
  queryClient: QueryClient,
  { appMarketplace }: Api,
  appId: string,
  comment: MarketplaceComment,
) {
  const comments = appMarketplace.comments.list.infiniteQueryKey(commentsInput(appId))
  const latest = queryClient.getQueryData<Pages<MarketplaceComment>>(comments)?.pages[0]?.items[0]
  // For a repeated text, the service returns the existing comment, which is already counted. It may not have loaded yet.
  if (latest && comment.createdAt <= latest.createdAt) return
  queryClient.setQueryData<Pages<MarketplaceComment>>(comments, (list) => {
    const [first, ...others] = list?.pages ?? []
    if (!list || !first) return list
    return { ...list, pages: [{ ...first, items: [comment, ...first.items] }, ...others] }
  })
  queryClient.setQueriesData<MarketplaceAppDetail>({ queryKey: appMarketplace.detail.pathKey() }, (app) =>
    app?.appId === appId ? withNewComment(app) : app,
  )
  queryClient.setQueriesData<Pages<MarketplaceApp>>(
    { queryKey: appMarketplace.list.pathKey() },
    (list) =>
      list && {
        ...list,
        pages: list.pages.map((page) => ({
          ...page,
          items: page.items.map((app) => (app.appId === appId ? withNewComment(app) : app)),
        })),
      },
  )
}

export function useCreateMarketplaceComment() {
  const api = useApi()
  const queryClient = useQueryClient()
  return useMutation(
    api.appMarketplace.comments.create.mutationOptions({
      onSuccess: (comment, { appId }) => insertMarketplaceComment(queryClient, api, appId, comment),
    }),
  )
}

export function useUpdateMarketplaceComment() {
  const { comments } = useApi().appMarketplace
  const queryClient = useQueryClient()
  return useMutation(
    comments.update.mutationOptions({
      onSuccess: () => queryClient.invalidateQueries({ queryKey: comments.list.pathKey() }),
    }),
  )
}
