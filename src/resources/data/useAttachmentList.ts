import { type InfiniteData, useInfiniteQuery, useQueryClient } from '@tanstack/react-query'
import { isByName } from '../../contracts/files/isByName.ts'
import type { Attachment, AttachmentListPage } from '../../contracts/files/resource.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { shownLanguage } from '../../texts/shownLanguage.ts'
import { translations } from '../../texts/translations.ts'
import { useApi, useApiClient } from '../../transport/api.tsx'
import { isOnlyLoadedOnce, isPaged, pagesToReload } from '../../transport/longLists.ts'
import { optimisticChanges } from '../../transport/optimistic.ts'
import { mergeAttachmentPages } from './attachmentPages.ts'
import { isOptimisticId } from './optimisticIds.ts'
import type { AttachmentListInput } from './resourcePatches.ts'

interface AttachmentListOptions extends Omit<AttachmentListInput, 'cursor'> {
  enabled?: boolean
}

/** As many files as the service gives at once. */
const largestPage = 100

/**
 * An infinite list of files. Once it is long, only its first pages are refetched, where new files stand, and it goes on by the
 * largest pages: people want much of it, or all.
 */
export function useAttachmentList({ enabled = true, ...options }: AttachmentListOptions = {}) {
  const api = useApi()
  const service = useApiClient()
  const client = useQueryClient()
  const input = toListInput(options)
  const queryKey = api.attachment.list.infiniteQueryKey(input)
  const queryOptions = api.attachment.list.infiniteQueryOptions(input, {
    getNextPageParam: ({ nextCursor }) => nextCursor,
    // A folder that the service has not created yet contains no files.
    enabled: enabled && !isOptimisticId(input.folderId ?? ''),
    structuralSharing(shown, now) {
      // Merge with the service's data: a pending change may still be refused.
      const before = optimisticChanges(client).serverData(queryKey) ?? shown
      return isFilePages(before) && isFilePages(now) ? mergeAttachmentPages(before, now) : now
    },
  })
  // By name, new files stand on any page.
  const reload = isByName(input) ? undefined : { pages: pagesToReload(client.getQueryData(queryKey)) }
  return useInfiniteQuery({
    ...queryOptions,
    ...reload,
    queryFn({ pageParam }) {
      const cursor = pageParam ?? undefined
      const isFurther = cursor && isOnlyLoadedOnce(client.getQueryData(queryKey), cursor)
      return service.attachment.list.query({ ...input, cursor, ...(isFurther && { limit: largestPage }) })
    },
  })
}

type Paging = Pick<
  ReturnType<typeof useAttachmentList>,
  'hasNextPage' | 'isFetching' | 'isFetchingNextPage' | 'isFetchNextPageError'
> & { fetchNextPage: (options: { cancelRefetch: boolean }) => Promise<unknown> }

/** The further pages of a list, for the end of its view. */
export function furtherPages({ hasNextPage, isFetching, fetchNextPage, ...list }: Paging) {
  // A refetch that is running must go on: without it, new files would stay missing.
  const load = () => void fetchNextPage({ cancelRefetch: false })
  const hasFailed = list.isFetchNextPageError
  return {
    hasMore: hasNextPage,
    isLoadingMore: list.isFetchingNextPage,
    /** Undefined at the end of the list, while loading, and after a failure, which would otherwise repeat forever. */
    loadMore: hasNextPage && !isFetching && !hasFailed ? load : undefined,
    /** Only after a failure. */
    retryMore: hasFailed && !isFetching ? load : undefined,
  }
}

/** All files of a list, after loading those that are missing. If they can't be loaded, a message says so. */
export async function loadAllAttachments(list: ReturnType<typeof useAttachmentList>): Promise<Attachment[]> {
  let { data, hasNextPage } = list
  let isError = false
  while (hasNextPage && !isError) {
    ;({ data, hasNextPage, isError } = await list.fetchNextPage({ cancelRefetch: false }))
  }
  if (isError) RootStore.Get(ToastPlugin).error(translations.t('files-not-loaded'))
  return loadedAttachments(data)
}

const isFilePages = (data: unknown): data is InfiniteData<AttachmentListPage> => isPaged(data)

/** The files of all loaded pages. */
export const loadedAttachments = (data?: InfiniteData<AttachmentListPage, unknown>): Attachment[] =>
  data?.pages.flatMap(({ items }) => items) ?? []

/** The service refuses longer texts. */
const longestQuery = 200
/** A lone surrogate, left by cutting an emoji in half. */
const halfSign = /[\ud800-\udbff]$/

/** Leaves out what was not given, so that equal lists are cached once. */
function toListInput({
  folderId,
  filter,
  trashed,
  query = '',
  limit = folderId && !query ? largestPage : 30,
}: AttachmentListInput): AttachmentListInput {
  const text = query.normalize().trim().slice(0, longestQuery).replace(halfSign, '').trim()
  return {
    limit,
    ...(folderId !== undefined && { folderId }),
    ...(filter && { filter }),
    ...(trashed !== undefined && { trashed }),
    ...(text && { query: text }),
    // Folders stand beside the files, and their names have the order of the page's language.
    ...(isByName({ folderId, trashed, query: text }) && { language: shownLanguage() }),
  }
}
