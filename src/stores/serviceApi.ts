import { getUntypedClient } from '@trpc/client'
import { createApiClient } from '../transport/api.tsx'

/** API client of the stores, without the query cache. */
export const serviceApi = createApiClient()

const untypedClient = getUntypedClient(serviceApi)

// The client's types come from the local service. Procedures that only the hosted one has are called by path, and the
// caller provides the types.

export const hostedQuery = <Input, Answer = unknown>(path: string) => ({
  query: async (input: Input) => (await untypedClient.query(path, input)) as Answer,
})

export const hostedMutation = <Input, Answer = unknown>(path: string) => ({
  mutate: async (input: Input) => (await untypedClient.mutation(path, input)) as Answer,
})
