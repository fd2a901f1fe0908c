import type { QueryClient } from '@tanstack/react-query'
import { createTRPCClient, httpBatchLink } from '@trpc/client'
import { createTRPCContext } from '@trpc/tanstack-react-query'
import type { ReactNode } from 'react'
import superjson from 'superjson'
import type { AppRouter } from '../../service/router.ts'
import { trpcUrl } from './apiOrigin.ts'
import { assureOwnSession } from './ownSession.ts'

/**
 * A client of its own batches its own calls: those made in one turn share a request. `assure` keeps back what must not
 * be sent in the present session.
 */
export const createApiClient = (assure = assureOwnSession) =>
  createTRPCClient<AppRouter>({
    links: [
      httpBatchLink({
        url: trpcUrl(),
        transformer: superjson,
        async fetch(address, options) {
          await assure()
          return fetch(address, { ...options, credentials: 'include' })
        },
      }),
    ],
  })

export type ApiClient = ReturnType<typeof createApiClient>

const { TRPCProvider, useTRPC, useTRPCClient } = createTRPCContext<AppRouter>()

/** The procedures as query and mutation options, with their keys. */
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
