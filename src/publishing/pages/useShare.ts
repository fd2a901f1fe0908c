import { useMutation } from '@tanstack/react-query'
import { useEffect, useState } from 'react'

interface ShareOptions<Reply> {
  token: string
  /** Loads again when it changes. The token alone, unless the same one can be read in several places. */
  address?: string
  /** The password that came with the address, if any. */
  initialPassword: string
  load: (password?: string) => Promise<Reply>
}

/**
 * Loads what was shared under an address. The former content stays on screen until then, and keeps its own token: what
 * belongs to it must not be taken for the next one's.
 */
export function useShare<Reply>({ token, address = token, initialPassword, load }: ShareOptions<Reply>) {
  const [shown, setShown] = useState<{ token: string; reply: Reply }>()
  const loading = useMutation({
    mutationFn: (typed: string) => load(typed || undefined),
    // `SharedContents` shows the error.
    meta: { isQuiet: true },
  })
  const { mutate } = loading
  // Of several loads, only the latest one calls back.
  const open = (password: string) => mutate(password, { onSuccess: (reply) => setShown({ token, reply }) })

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new address loads, a new function does not
  useEffect(() => {
    if (token) open(initialPassword)
  }, [address, initialPassword])

  return {
    token,
    shown,
    open,
    /** The password that was sent last. */
    sent: loading.variables ?? '',
    isLoading: loading.isPending,
    error: loading.error,
  }
}

export type Share<Reply> = ReturnType<typeof useShare<Reply>>
