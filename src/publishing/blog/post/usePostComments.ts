import { useMutation } from '@tanstack/react-query'
import { observable } from 'mobx'
import { useEffect, useState } from 'react'
import type { BlogComment } from '../../../contracts/publishing/blog.ts'
import { safeParse, tabStorage } from '../../../platform/deviceStorage.ts'
import { useApiClient } from '../../../transport/api.tsx'
import { deletion } from '../../../transport/deletion.ts'
import { isUnauthorized } from '../../../transport/queryClient.ts'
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
function tabDraft(key: string): TextDraft {
  const read = () => drafts.get(key) ?? { content: '', ...safeParse(tabStorage.get(key) ?? '') }
  const change: TextDraft['change'] = (changes) => {
    const draft = { ...read(), ...changes }
    drafts.set(key, draft)
    tabStorage.set(key, JSON.stringify(draft))
  }
  return { read, change }
}

/** The comments on a post, and a new one. Use it in an `observer`. */
export function usePostComments({ slug, token, password, userId = '', onSessionEnd }: PostCommentsOptions) {
  const api = useApiClient().blog.comments
  const [comments, setComments] = useState<BlogComment[]>([])

  useEffect(() => {
    let isCurrent = true
    api.list.query({ slug, token, password }).then(
      (loaded) => isCurrent && setComments(loaded),
      () => isCurrent && setComments([]),
    )
    return () => {
      isCurrent = false
    }
  }, [api, slug, token, password])

  // Public pages have no toasts, so the section shows errors itself.
  const meta = { isQuiet: true }
  const onError = (error: Error) => isUnauthorized(error) && onSessionEnd()
  const create = useMutation({
    meta,
    onError,
    mutationFn: (comment: { id: string; content: string }) =>
      api.create.mutate({ slug, token, password, readerId: userId, ...comment }),
    onSuccess: (comment) =>
      setComments((comments) => [...comments.filter(({ id }) => id !== comment.id), comment]),
  })
  const unsent = useUnsentText(tabDraft(`postComment ${userId} ${token}`), (content, { id }) =>
    create.mutateAsync({ id, content }),
  )
  const remove = useMutation({
    ...deletion({ meta, mutationFn: (id: string) => api.delete.mutate({ id }) }),
    onError,
    onSuccess: (_, id) => setComments((comments) => comments.filter((comment) => comment.id !== id)),
  })
  const error = create.error ?? remove.error
  return { comments, unsent, error: isUnauthorized(error) ? null : error, remove }
}
