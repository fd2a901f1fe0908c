import { type QueryClient, QueryClientProvider } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { ApiProvider, createApiClient } from './api.tsx'

/** What hooks that talk to the service need around them. */
export function providersOf(queryClient: QueryClient) {
  const client = createApiClient()
  return ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={queryClient}>
      <ApiProvider client={client} queryClient={queryClient}>
        {children}
      </ApiProvider>
    </QueryClientProvider>
  )
}
