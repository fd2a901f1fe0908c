import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { observable } from 'mobx'
import { safeParse, tabStorage } from '../../../platform/deviceStorage.ts'
import { useApi, useApiClient } from '../../../transport/api.tsx'
import { deletion } from '../../../transport/deletion.ts'
import { isUnauthorized } from '../../../transport/queryClient.ts'
import { reloadQuery } from '../../../transport/reloadQuery.ts'
import { type TextDraft, useUnsentText } from '../../../transport/useUnsentText.ts'

interface PostCommentsOptions {
  slug: string
  token: string
  /** Of the post. */
  password?: string
  /** Who writes; empty until it is known. */
  userId?: string
  /** Called if the service refuses a comment because the session has ended. */
  onSessionEnd: () => void
}

const drafts = observable.map<string, ReturnType<TextDraft['read']>>()

/** Stored in the tab: people leave the page on the way, to sign in again or to read another post. */
function tabDraft(field: string): TextDraft {
  function read() {
    const stored = tabStorage.get(field) ?? ''
    const draft = drafts.get(field) ?? safeParse(stored)
    // Earlier clients stored the words alone.
    return draft?.content === undefined ? { content: stored } : draft
  }
  const change: TextDraft['change'] = (changes) => {
    const draft = { ...read(), ...changes }
    drafts.set(field, draft)
    tabStorage.set(field, JSON.stringify(draft))
  }
  return { field, read, change }
}

/** The comments on a post, and a new one. Use it in an `observer`. */
export function usePostComments({ slug, token, password, userId = '', onSessionEnd }: PostCommentsOptions) {
  const post = { slug, token, password }
  const list = useApi().blog.comments.list.queryOptions(post)
  const { data: comments, error: loadError } = useQuery(list)
  const client = useQueryClient()
  const reload = () => reloadQuery(client, list.queryKey)

  const service = useApiClient().blog.comments
  // Public pages have no toasts, so the section shows errors itself.
  const meta = { isQuiet: true }
  const onError = (error: Error) => isUnauthorized(error) && onSessionEnd()
  const create = useMutation({
    meta,
    onMutate: (): void => remove.reset(),
    onError,
    mutationFn: (comment: { id: string; content: string }) =>
      service.create.mutate({ ...post, ...comment, readerId: userId }),
    onSuccess: reload,
  })
  const unsent = useUnsentText(tabDraft(`postComment ${userId} ${token}`), (content, { id }) =>
    create.mutateAsync({ id, content }),
  )
  const remove = useMutation({
    ...deletion({ meta, mutationFn: (id: string) => service.delete.mutate({ id }) }),
    onMutate: (): void => create.reset(),
    onError,
    onSuccess: reload,
  })
  const error = create.error ?? remove.error
  return {
    /** Undefined until they have loaded. */
    comments,
    /** Set if they could not be loaded. */
    loadError,
    reload,
    unsent,
    error: isUnauthorized(error) ? null : error,
    remove,
  }
}
