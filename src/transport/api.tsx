import type { QueryClient } from '@tanstack/react-query'
import { createTRPCClient, httpBatchLink, splitLink } from '@trpc/client'
import { createTRPCContext } from '@trpc/tanstack-react-query'
import type { ReactNode } from 'react'
import superjson from 'superjson'
import type { AppRouter } from '../../service/router.ts'
import { trpcUrl } from './apiOrigin.ts'
import { nameCreated } from './nameCreated.ts'
import { serviceFetch } from './serviceFetch.ts'
import { assertOwnSession } from './session/ownSession.ts'

/** All calls for Apps. One that never answers must not hold up what was asked for at the same time. */
const isForApps = /^(?:app[A-Z]|search\.unified)/

/**
 * Each client batches the calls of one tick into one request, and those for Apps into another. `assertSession` rejects
 * what must not be sent in the current session.
 */
export function createApiClient(assertSession = assertOwnSession) {
  const batch = () =>
    httpBatchLink<AppRouter>({
      url: trpcUrl(),
      transformer: superjson,
      async fetch(address, options) {
        await assertSession()
        return serviceFetch(address, { ...options, credentials: 'include' })
      },
    })
  return createTRPCClient<AppRouter>({
    links: [
      nameCreated,
      splitLink({ condition: ({ path }) => isForApps.test(path), true: batch(), false: batch() }),
    ],
  })
}

export type ApiClient = ReturnType<typeof createApiClient>

const { TRPCProvider, useTRPC, useTRPCClient } = createTRPCContext<AppRouter>()

/** The service's procedures as query and mutation options. */
export const useApi = useTRPC
export const useApiClient = useTRPCClient

interface ApiProviderProps {
  client: ApiClient
  queryClient: QueryClient
  children: ReactNode
}

export function ApiProvider({ client, queryClient, children }: ApiProviderProps) {
  return (
    <TRPCProvider trpcClient={client} queryClient={queryClient}>
      {children}
    </TRPCProvider>
  )
}
