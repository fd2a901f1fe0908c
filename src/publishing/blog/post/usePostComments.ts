import { useMutation } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import type { BlogComment } from '../../../contracts/publishing/blog.ts'
import { safeParse, tabStorage } from '../../../platform/deviceStorage.ts'
import { typedSince } from '../../../platform/typedSince.ts'
import { useApiClient } from '../../../transport/api.tsx'
import { isUnauthorized } from '../../../transport/queryClient.ts'
import { attemptOf, nextAttempt } from '../../../transport/sendComment.ts'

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

/** The comments on a post, and the draft of a new one, which is kept until it has been sent. */
export function usePostComments({ slug, token, password, userId = '', onSessionEnd }: PostCommentsOptions) {
  const api = useApiClient().blog.comments
  const [comments, setComments] = useState<BlogComment[]>([])
  const [text, setText] = useState('')

  // People leave the page on the way, to sign in again or to read another post.
  const draftKey = `postComment ${userId} ${token}`
  useEffect(() => setText(tabStorage.get(draftKey) ?? ''), [draftKey])
  const attemptKey = `postCommentAttempt ${userId} ${token}`
  const storedAttempt = () => safeParse(tabStorage.get(attemptKey) ?? '') || undefined
  const write = (text: string) => {
    setText(text)
    tabStorage.set(draftKey, text)
    if (!attemptOf(text, storedAttempt())) tabStorage.remove(attemptKey)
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
    mutationFn(content: string) {
      const attempt = nextAttempt(content, storedAttempt())
      tabStorage.set(attemptKey, JSON.stringify(attempt))
      return api.create.mutate({ slug, token, password, id: attempt.id, readerId: userId, content })
    },
    onSuccess(comment, sent) {
      tabStorage.remove(attemptKey)
      setComments((comments) => [...comments.filter(({ id }) => id !== comment.id), comment])
      write(typedSince(sent, text))
    },
  })
  const remove = useMutation({
    meta,
    onError,
    mutationFn: (id: string) => api.delete.mutate({ id }),
    onSuccess: (_, id) => setComments((comments) => comments.filter((comment) => comment.id !== id)),
  })
  const publish = () => {
    if (text.trim() && !create.isPending) create.mutate(text)
  }
  const error = create.error ?? remove.error
  return {
    comments,
    text,
    write,
    isSending: create.isPending,
    error: isUnauthorized(error) ? null : error,
    publish,
    remove,
  }
}
