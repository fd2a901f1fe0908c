import { getUntypedClient } from '@trpc/client'
import { apiClient } from '../transport/apiClient.ts'

const untypedClient = getUntypedClient(apiClient)

// The client's types come from the local service. Procedures that only the hosted one has are called by path, and the
// caller provides the types.

export const hostedQuery = <Input, Answer = unknown>(path: string) => ({
  query: async (input: Input) => (await untypedClient.query(path, input)) as Answer,
})
