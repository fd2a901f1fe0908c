import type { InfiniteData } from '@tanstack/react-query'

/** How many pages of an infinite list are refetched: enough to fill a screen, or long lists would load for ages. */
const mostReloaded = 2

export const pagesToReload = (list?: InfiniteData<unknown>) =>
  list && Math.min(list.pages.length, mostReloaded)

/** A list without the pages that are not refetched. */
export const firstPages = <Page, Param>({ pages, pageParams }: InfiniteData<Page, Param>) => ({
  pages: pages.slice(0, mostReloaded),
  pageParams: pageParams.slice(0, mostReloaded),
})

export const isPaged = (data: unknown): data is InfiniteData<unknown> =>
  typeof data === 'object' && data !== null && 'pages' in data
