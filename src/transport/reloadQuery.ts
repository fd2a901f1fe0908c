import type { QueryClient, QueryKey } from '@tanstack/react-query'

/** Loads a list again after a change. Its first answer may still be on its way, without the change, and would stay. */
export async function reloadQuery(client: QueryClient, queryKey: QueryKey) {
  await client.cancelQueries({ queryKey })
  await client.invalidateQueries({ queryKey })
}
