import { useQuery } from '@tanstack/react-query'
import { useApi } from '../../transport/api.tsx'
import { authClient, useSession } from '../../transport/session/auth.ts'

interface LinkedProvider {
  id: string
  name: string
  icon: string
  /** Undefined if the provider isn't linked. */
  linkId?: string
  /** The administrator has removed it, so it no longer lets anybody in. */
  isFormer?: boolean
}

/** The accounts library treats the password as a provider with this id. */
const password = 'credential'

/** The user's sign-in methods, and the providers that can be linked. */
export function useSignInMethods() {
  const { data: session } = useSession()
  const links = useQuery({
    queryKey: ['signInMethods', session?.user.id],
    async queryFn() {
      const { data, error } = await authClient.listAccounts()
      if (error) throw new Error(error.message)
      return data
    },
  })
  const screen = useQuery(
    // An administrator may have just added a provider.
    useApi().workspace.signInScreen.queryOptions(undefined, { staleTime: 0, retry: false }),
  )

  const offered = screen.data?.providers ?? []
  const linked = (links.data ?? []).filter(({ providerId }) => providerId !== password)
  const hasPassword = links.data?.some(({ providerId }) => providerId === password) ?? true
  const former = screen.data
    ? linked.filter(({ providerId }) => !offered.some(({ id }) => id === providerId))
    : []
  const providers: LinkedProvider[] = [
    ...offered.map((one) => ({ ...one, linkId: linked.find(({ providerId }) => providerId === one.id)?.id })),
    ...former.map(({ id, providerId }) => ({
      id: providerId,
      name: providerId,
      icon: 'key',
      linkId: id,
      isFormer: true,
    })),
  ]
  return {
    /** Otherwise, an account without a password would be asked for it. */
    hasFailed: links.isLoadingError,
    providers,
    hasPassword,
    /** The number of sign-in methods that work. The last one can't be removed. */
    waysIn: linked.length - former.length + Number(hasPassword),
    refetch: links.refetch,
  }
}
