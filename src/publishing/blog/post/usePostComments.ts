import { useMutation } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import type { BlogComment } from '../../../contracts/publishing/blog.ts'
import { safeParse, tabStorage } from '../../../platform/deviceStorage.ts'
import { typedSince } from '../../../platform/typedSince.ts'
import { whenComposed } from '../../../platform/whenComposed.ts'
import { useApiClient } from '../../../transport/api.tsx'
import { type Attempt, attemptOf, nextAttempt } from '../../../transport/attempts.ts'
import { deletion } from '../../../transport/deletion.ts'
import { isUnauthorized } from '../../../transport/queryClient.ts'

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

interface Draft {
  text: string
  /** How it was sent last. The service may have it, though no answer came. */
  attempt?: Attempt
}

/** The comments on a post, and the draft of a new one, which is kept until it has been sent. */
export function usePostComments({ slug, token, password, userId = '', onSessionEnd }: PostCommentsOptions) {
  const api = useApiClient().blog.comments
  const [comments, setComments] = useState<BlogComment[]>([])
  const [{ text, attempt }, setDraft] = useState<Draft>({ text: '' })
  /** Known before the next rendering. */
  const latest = useRef<Draft>({ text: '' })

  // People leave the page on the way, to sign in again or to read another post.
  const textKey = `postComment ${userId} ${token}`
  const attemptKey = `postCommentAttempt ${userId} ${token}`
  useEffect(() => {
    const attempt = safeParse(tabStorage.get(attemptKey) ?? '') || undefined
    latest.current = { text: tabStorage.get(textKey) ?? '', attempt }
    setDraft(latest.current)
  }, [textKey, attemptKey])
  function keep(draft: Draft) {
    latest.current = draft
    setDraft(draft)
    tabStorage.set(textKey, draft.text)
    tabStorage.set(attemptKey, JSON.stringify(draft.attempt ?? null))
  }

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
    mutationFn: ({ id, content }: Attempt) =>
      api.create.mutate({ slug, token, password, id, readerId: userId, content }),
    onSuccess(comment, sent) {
      setComments((comments) => [...comments.filter(({ id }) => id !== comment.id), comment])
      void removeSent(sent.content)
    },
  })
  const remove = useMutation({
    ...deletion({ meta, mutationFn: (id: string) => api.delete.mutate({ id }) }),
    onError,
    onSuccess: (_, id) => setComments((comments) => comments.filter((comment) => comment.id !== id)),
  })
  async function removeSent(content: string) {
    await whenComposed()
    // Not the text of this rendering: people who have left the post and come back may be writing the next comment.
    keep({ text: typedSince(content, tabStorage.get(textKey) ?? '') })
  }
  async function publish() {
    if (create.isPending) return
    // The last comment may have arrived during a word, and still stand before this one.
    await whenComposed()
    const { text, attempt } = latest.current
    if (!text.trim()) return
    const next = nextAttempt(text, attempt)
    keep({ text, attempt: next })
    create.mutate(next)
  }
  const error = create.error ?? remove.error
  return {
    comments,
    text,
    write: (text: string) => keep({ text, attempt: attemptOf(text, attempt) }),
    isSending: create.isPending,
    error: isUnauthorized(error) ? null : error,
    publish,
    remove,
  }
}
