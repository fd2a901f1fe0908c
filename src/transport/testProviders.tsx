import { type QueryClient, QueryClientProvider } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { ApiProvider, createApiClient } from './api.tsx'

/** The providers that hooks with queries and mutations need. */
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
