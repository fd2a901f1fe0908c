import type { InfiniteData } from '@tanstack/react-query'

/** How many pages of an infinite list are refetched: enough to fill a screen, or long lists would load for ages. */
export const mostReloaded = 2

export const pagesToReload = (list?: InfiniteData<unknown>) =>
  list && Math.min(list.pages.length, mostReloaded)

/** Whether the page behind a cursor is none of those that are refetched. */
export const isOnlyLoadedOnce = (list: InfiniteData<{ nextCursor?: string }> | undefined, cursor: string) =>
  list !== undefined && list.pages.findIndex(({ nextCursor }) => nextCursor === cursor) + 1 >= mostReloaded

/** The items on the pages that are not refetched. */
export const itemsLoadedOnce = <One>(list: InfiniteData<{ items: One[] }> | undefined): One[] =>
  list?.pages.slice(mostReloaded).flatMap(({ items }) => items) ?? []

/** A list without the pages that are not refetched. */
export const firstPages = <Page, Param>({ pages, pageParams }: InfiniteData<Page, Param>) => ({
  pages: pages.slice(0, mostReloaded),
  pageParams: pageParams.slice(0, mostReloaded),
})

export const isPaged = (data: unknown): data is InfiniteData<unknown> =>
  typeof data === 'object' && data !== null && 'pages' in data

interface Item {
  id: string
}

interface ItemPage<One extends Item> {
  items: One[]
  nextCursor?: string
}

interface MergeOptions<One extends Item, Page extends ItemPage<One>> {
  /** The service's order. */
  compare: (a: One, b: One) => number
  /** Appends a page to the loaded ones. By default, without the items that those contain. */
  append?: (pages: Page[], next: Page) => Page[]
}

/** Merges new data into an infinite list: after a further page, a change in place, or a refetch of its first pages. */
export function mergePages<One extends Item, Page extends ItemPage<One>>(
  before: InfiniteData<Page>,
  now: InfiniteData<Page>,
  { compare, append = appendPage }: MergeOptions<One, Page>,
): InfiniteData<Page> {
  const last = now.pages.at(-1)
  if (last && now.pages.length > before.pages.length) {
    return { ...now, pages: append(now.pages.slice(0, -1), last) }
  }
  if (before.pages[0] === now.pages[0]) return now
  const rest = restBehind(before, now, compare)
  const merged = rest
    ? { pages: append(now.pages, rest), pageParams: [...now.pageParams, last?.nextCursor] }
    : now
  return withSameItems(before, merged)
}

const appendPage = <One extends Item, Page extends ItemPage<One>>(pages: Page[], next: Page): Page[] => [
  ...pages,
  { ...next, items: itemsNotIn(pages, next.items) },
]

/** The items that the pages don't contain. Some may have moved up after the pages were loaded. */
export function itemsNotIn<One extends Item>(pages: { items: One[] }[], items: One[]): One[] {
  // Indexes the few new items, not the thousands already loaded: this runs while people scroll.
  const isNew = new Map<string, boolean>()
  for (const { id } of items) isNew.set(id, true)
  for (const page of pages) for (const { id } of page.items) if (isNew.get(id)) isNew.set(id, false)
  return items.filter(({ id }) => isNew.get(id))
}

/**
 * The loaded items behind the refetched pages, if those end with an item that has kept its place in the old list.
 * Otherwise there may be a gap, and the list goes on with the service's next page.
 */
function restBehind<One extends Item, Page extends ItemPage<One>>(
  before: InfiniteData<Page>,
  now: InfiniteData<Page>,
  compare: (a: One, b: One) => number,
): Page | undefined {
  const last = now.pages.at(-1)
  const end = last?.items.at(-1)
  const lastBefore = before.pages.at(-1)
  if (now.pages.length >= before.pages.length || !last?.nextCursor || !end || !lastBefore) return undefined
  const old = itemsOf(before)
  const overlap = old.findIndex((item) => item.id === end.id && compare(item, end) === 0)
  if (overlap < 0) return undefined
  const items = old.filter((item, index) => (compare(end, item) || overlap - index) < 0).sort(compare)
  return { ...lastBefore, items }
}

/** Unchanged items stay the same objects, so that their components don't re-render. */
function withSameItems<One extends Item, Page extends ItemPage<One>>(
  before: InfiniteData<Page>,
  now: InfiniteData<Page>,
): InfiniteData<Page> {
  const known = new Map(itemsOf(before).map((item) => [item.id, item]))
  const same = (item: One) => {
    const old = known.get(item.id)
    return old && old !== item && JSON.stringify(old) === JSON.stringify(item) ? old : item
  }
  return { ...now, pages: now.pages.map((page) => ({ ...page, items: page.items.map(same) })) }
}

const itemsOf = <One extends Item>({ pages }: InfiniteData<ItemPage<One>>): One[] =>
  pages.flatMap(({ items }) => items)
