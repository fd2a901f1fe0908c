import { useMutation } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import type { BlogComment } from '../../../contracts/publishing/blog.ts'
import { tabStorage } from '../../../platform/deviceStorage.ts'
import { randomUuid } from '../../../platform/randomUuid.ts'
import { typedSince } from '../../../platform/typedSince.ts'
import { useApiClient } from '../../../transport/api.tsx'

interface PostCommentsOptions {
  slug: string
  token: string
  /** Who writes; empty until it is known. */
  userId?: string
}

/** The comments on a post, and the draft of a new one, which is kept until it has been sent. */
export function usePostComments({ slug, token, userId = '' }: PostCommentsOptions) {
  const api = useApiClient().blog.comments
  const [comments, setComments] = useState<BlogComment[]>([])
  const [text, setText] = useState('')

  // People leave the page on the way, to sign in again or to read another post.
  const draftKey = `postComment ${userId} ${token}`
  useEffect(() => setText(tabStorage.get(draftKey) ?? ''), [draftKey])
  const write = (text: string) => {
    setText(text)
    tabStorage.set(draftKey, text)
  }

  useEffect(() => {
    let isCurrent = true
    api.list.query({ slug, token }).then(
      (loaded) => isCurrent && setComments(loaded),
      () => isCurrent && setComments([]),
    )
    return () => {
      isCurrent = false
    }
  }, [api, slug, token])

  // Public pages have no toasts, so the section shows errors itself.
  const meta = { isQuiet: true }
  /** Sent again without an answer, the same comment keeps its id, or it would be there twice. */
  const attempt = useRef({ id: '', content: '' })
  const create = useMutation({
    meta,
    mutationFn(content: string) {
      if (attempt.current.content !== content) attempt.current = { id: randomUuid(), content }
      return api.create.mutate({ slug, token, ...attempt.current })
    },
    onSuccess(comment, sent) {
      attempt.current = { id: '', content: '' }
      setComments((comments) => [...comments, comment])
      write(typedSince(sent, text))
    },
  })
  const remove = useMutation({
    meta,
    mutationFn: (id: string) => api.delete.mutate({ id }),
    onSuccess: (_, id) => setComments((comments) => comments.filter((comment) => comment.id !== id)),
  })
  const publish = () => {
    if (text.trim() && !create.isPending) create.mutate(text)
  }
  return {
    comments,
    text,
    write,
    isSending: create.isPending,
    error: create.error ?? remove.error,
    publish,
    remove,
  }
}
