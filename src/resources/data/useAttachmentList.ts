import { type InfiniteData, useInfiniteQuery, useQueryClient } from '@tanstack/react-query'
import type { Attachment, AttachmentListPage } from '../../contracts/resource.ts'
import { useApi } from '../../transport/api.tsx'
import { isPaged, pagesToReload } from '../../transport/longLists.ts'
import { optimisticChanges } from '../../transport/optimistic.ts'
import { mergeAttachmentPages } from './attachmentPages.ts'
import { isOptimisticId } from './optimisticIds.ts'
import type { AttachmentListInput } from './resourcePatches.ts'

interface AttachmentListOptions extends Omit<AttachmentListInput, 'cursor'> {
  enabled?: boolean
}

/** An infinite list of files, newest first. Once it is long, only its first pages are refetched. */
export function useAttachmentList({ enabled = true, ...options }: AttachmentListOptions = {}) {
  const api = useApi()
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
  const reload = { pages: pagesToReload(client.getQueryData(queryKey)) }
  return useInfiniteQuery({ ...queryOptions, ...reload })
}

const isFilePages = (data: unknown): data is InfiniteData<AttachmentListPage> => isPaged(data)

/** The files of all loaded pages. */
export const loadedAttachments = (data?: InfiniteData<AttachmentListPage, unknown>): Attachment[] =>
  data?.pages.flatMap(({ items }) => items) ?? []

/** The service refuses longer texts. */
const longestQuery = 200
/** What remains of an emoji that was cut in two. No name contains it. */
const halfSign = /[\ud800-\udbff]$/

/** Leaves out what was not given, so that equal lists are cached once. */
function toListInput({
  limit = 30,
  folderId,
  filter,
  trashed,
  query = '',
}: AttachmentListInput): AttachmentListInput {
  const text = query.normalize().trim().slice(0, longestQuery).replace(halfSign, '').trim()
  return {
    limit,
    ...(folderId !== undefined && { folderId }),
    ...(filter && { filter }),
    ...(trashed !== undefined && { trashed }),
    ...(text && { query: text }),
  }
}
