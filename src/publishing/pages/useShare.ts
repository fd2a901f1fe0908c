import { useMutation } from '@tanstack/react-query'
import { useEffect, useState } from 'react'

interface ShareOptions<Reply> {
  token: string
  /** Reloads when it changes. Defaults to the token. */
  address?: string
  /** From the URL, or empty. */
  initialPassword: string
  load: (password?: string) => Promise<Reply>
}

/**
 * Loads shared content. The previous one stays on screen meanwhile, together with its token: its comments must not be
 * requested with the next token.
 */
export function useShare<Reply>({ token, address = token, initialPassword, load }: ShareOptions<Reply>) {
  const [shown, setShown] = useState<{ token: string; password: string; reply: Reply }>()
  const loading = useMutation({
    mutationFn: (typed: string) => load(typed || undefined),
    // `SharedContents` shows the error.
    meta: { isQuiet: true },
  })
  const { mutate } = loading
  // Callbacks of `mutate` run for the latest call only, so an older response can't replace a newer one.
  const open = (password: string) =>
    mutate(password, { onSuccess: (reply) => setShown({ token, password, reply }) })

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new address loads, a new function does not
  useEffect(() => {
    if (token) open(initialPassword)
  }, [address, initialPassword])

  return {
    token,
    shown,
    open,
    /** The last submitted password. */
    sent: loading.variables ?? '',
    isLoading: loading.isPending,
    error: loading.error,
  }
}

export type Share<Reply> = ReturnType<typeof useShare<Reply>>
