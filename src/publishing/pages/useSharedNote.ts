import { useMutation } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import type { PublicShareReply } from '../../contracts/publicShare.ts'
import { useApiClient } from '../../transport/api.tsx'

export interface SharedAddress {
  token: string
  /** Of the blog on which the note is read as a post. */
  slug?: string
}

/**
 * Loads the note behind an address. The former note stays on screen until then, and keeps its own address: what belongs
 * to it must not be taken for the next one's.
 */
export function useSharedNote({ token, slug }: SharedAddress, initialPassword: string) {
  const { blog, note } = useApiClient()
  const [shown, setShown] = useState<{ token: string; reply: PublicShareReply }>()
  const load = useMutation({
    mutationFn: (typed: string) => {
      const password = typed || undefined
      return slug === undefined
        ? note.publicDetail.mutate({ shareEncryptedUrl: token, password })
        : blog.post.query({ slug, token, password })
    },
  })
  const { mutate } = load
  // Of several loads, only the latest one calls back.
  const open = (password: string) => mutate(password, { onSuccess: (reply) => setShown({ token, reply }) })

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new address loads, a new function does not
  useEffect(() => {
    if (token) open(initialPassword)
  }, [token, slug, initialPassword])

  return {
    token,
    shown,
    open,
    /** The password that was sent last. */
    sent: load.variables ?? '',
    isLoading: load.isPending,
    error: load.error,
  }
}
