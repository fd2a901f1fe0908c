import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { randomUuid } from '../../platform/randomUuid.ts'
import { type LegacyComment, toLegacyComments } from '../../stores/legacyApi/legacyComments.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import type { ReplyTarget } from '../../stores/unsent/messageDrafts.ts'
import { translations } from '../../texts/translations.ts'
import { useApi, useApiClient } from '../../transport/api.tsx'
import { deletion } from '../../transport/deletion.ts'
import { isNotFound } from '../../transport/isNotFound.ts'
import { mapNoteLists } from '../../transport/notes/cachedNoteLists.ts'
import { reloadQuery } from '../../transport/reloadQuery.ts'

/** Also one that was deleted, and comes back as a new one. */
interface NewComment {
  id: string
  content: string
  reply?: ReplyTarget
}

const countOf = (comments: readonly LegacyComment[]): number =>
  comments.reduce((count, { replies }) => count + 1 + countOf(replies), 0)

/** How many comments a whole note has. Undefined until they are loaded. */
export function useCommentCount(noteId: string) {
  const { comment } = useApi()
  return useQuery(
    comment.list.queryOptions({ noteId, scope: 'NOTE' }, { select: (threads) => countOf(flatten(threads)) }),
  ).data
}

/** The comments on a whole note, and what people do with them. Its count shows on every copy of its card. */
export function useComments(noteId: string) {
  const { comment, note } = useApi()
  const client = useQueryClient()
  const list = comment.list.queryOptions({ noteId, scope: 'NOTE' }, { select: flatten })
  const query = useQuery(list)
  const count = query.data && countOf(query.data)
  const reload = () => reloadQuery(client, list.queryKey)

  useEffect(() => {
    if (count === undefined) return
    mapNoteLists(client, note.list.pathKey(), (notes) =>
      notes.some(({ id, commentCount }) => id === noteId && commentCount !== count)
        ? notes.map((one) => (one.id === noteId ? { ...one, commentCount: count } : one))
        : notes,
    )
  }, [client, note, noteId, count])

  const service = useApiClient().comment
  const creation = useMutation({
    mutationFn: async ({ id, content, reply }: NewComment) => {
      const onNote = () => service.createThread.mutate({ id, noteId, scope: 'NOTE', content })
      if (!reply) return onNote()
      return service.createMessage
        .mutate({ id, threadId: reply.threadId, parentId: reply.id, content })
        .catch((error) => {
          if (!isNotFound(error)) throw error
          // The comment that it answers was deleted.
          return onNote()
        })
    },
    onSuccess: reload,
    // Nobody has to wait for the list before sending again.
    onError: () => void reload(),
  })
  const removal = useMutation({
    ...deletion({ mutationFn: ({ id }: NewComment) => service.deleteMessage.mutate({ id }) }),
    onSuccess: (_, { content, reply }) => {
      // Two presses would otherwise add it twice.
      const restored = { id: randomUuid(), content, reply }
      // Offered again after a failure, or the words would be lost.
      const offerUndo = () => {
        const undo = () => creation.mutateAsync(restored).catch(offerUndo)
        RootStore.Get(ToastPlugin).success(translations.t('delete-success'), undo)
      }
      offerUndo()
    },
    onSettled: reload,
  })

  return {
    comments: query.data,
    isLoading: query.isLoading,
    isError: query.isError,
    retry: query.refetch,
    create: creation.mutateAsync,
    remove: removal.mutate,
  }
}

const flatten = (threads: Parameters<typeof toLegacyComments>[0][]) => threads.flatMap(toLegacyComments)
