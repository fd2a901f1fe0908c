import type { QueryClient, QueryKey } from '@tanstack/react-query'

/** What a cached query held at some moment. */
export type QueryDataSnapshot = [key: QueryKey, data: unknown]

/** Puts back what cached queries held. Queries that came later keep their data. */
export function restoreQueryData(client: QueryClient, snapshots?: Iterable<QueryDataSnapshot>) {
  for (const [key, data] of snapshots ?? []) client.setQueryData(key, data)
}
