import { useMutation } from '@tanstack/react-query'
import { useEffect, useState } from 'react'

/**
 * Opens a link, at first with the password that its address may carry. The last answer stays while the next one is on its
 * way.
 */
export function useSharedLink<Reply>(open: (password?: string) => Promise<Reply>) {
  const [initialPassword] = useState(() => new URLSearchParams(window.location.search).get('password') ?? '')
  const [reply, setReply] = useState<Reply>()
  const load = useMutation({
    mutationFn: (password: string) => open(password || undefined),
    onSuccess: (next) => setReply(() => next),
  })
  const { mutate } = load
  useEffect(() => mutate(initialPassword), [initialPassword, mutate])
  return { reply, load }
}
