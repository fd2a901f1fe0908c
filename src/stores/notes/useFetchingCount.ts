import { type QueryFilters, useIsFetching } from '@tanstack/react-query'

/** How many of the cached queries are being fetched. */
export const useFetchingCount = (filters?: QueryFilters): number => useIsFetching(filters)
