import { getUntypedClient } from '@trpc/client'
import { createApiClient } from '../transport/api.tsx'

/** The store layer's own client: nothing that it fetches is cached. */
export const serviceApi = createApiClient()

const byPath = getUntypedClient(serviceApi)

// The client's types come from the local service. What only the hosted one has is called by its path, and the
// caller says what it answers.

export const hostedQuery = <Input, Answer = unknown>(path: string) => ({
  query: async (input: Input) => (await byPath.query(path, input)) as Answer,
})

export const hostedMutation = <Input, Answer = unknown>(path: string) => ({
  mutate: async (input: Input) => (await byPath.mutation(path, input)) as Answer,
})
