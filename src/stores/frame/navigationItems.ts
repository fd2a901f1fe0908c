import { normalizePath } from '../../platform/trailingSlash.ts'

export interface RouterItem {
  /** Translation key, which also identifies the item in the user's settings. */
  title: string
  href: string
  icon: string
  /** Only shown in the user menu. */
  hiddenSidebar?: boolean
}

export const builtInItems: readonly RouterItem[] = [
  { title: 'quenzo', href: '/', icon: 'basil:lightning-outline' },
  { title: 'notes', href: '/notes', icon: 'hugeicons:note' },
  { title: 'ai', href: '/ai', icon: 'hugeicons:ai-chat-02' },
  { title: 'analytics', href: '/analytics', icon: 'hugeicons:analytics-01' },
  { title: 'resources', href: '/resources', icon: 'solar:database-linear' },
  { title: 'plugin-marketplace', href: '/apps', icon: 'solar:widget-5-linear', hiddenSidebar: false },
  { title: 'archived', href: '/archived', icon: 'solar:box-broken', hiddenSidebar: true },
  { title: 'trash', href: '/trash', icon: 'hugeicons:delete-02' },
  { title: 'settings', href: '/settings', icon: 'hugeicons:settings-01', hiddenSidebar: true },
]

/** Sorts items by the given titles. The others follow in their original order. */
export function sortItems(items: readonly RouterItem[], titles: readonly string[]): RouterItem[] {
  const sorted = [...new Set(titles)].flatMap((title) => items.filter((item) => item.title === title))
  return [...sorted, ...items.filter((item) => !sorted.includes(item))]
}

const isUnderApps = (path: string) => path.startsWith('/apps/')

/** Running or developing an App does not count as visiting the marketplace. */
const isInMarketplace = (path: string) => isUnderApps(path) && !/^\/apps\/(?:run\/|developer|dev$)/.test(path)

export const isActiveItem = (path: string, { href }: RouterItem) =>
  normalizePath(path) === href || (href === '/apps' && isInMarketplace(path))

/** The item for a path. Keeps the current item if it matches, as it may not be in the list. */
export function itemOfPath(
  path: string,
  items: readonly RouterItem[],
  current: RouterItem | undefined,
): RouterItem | undefined {
  const href = isUnderApps(path) ? '/apps' : normalizePath(path)
  return current?.href === href ? current : items.find((item) => item.href === href)
}

export const maxMobileItems = 5
export const defaultMobileItems = ['quenzo', 'notes', 'ai']

type Side = 'start' | 'end'

/** Sorts the items of the bottom bar by the user's order. */
export function sortMobileItems(items: readonly RouterItem[], order: readonly string[]): RouterItem[] {
  const titles = sortItems(items, order).map(({ title }) => title)
  return sortItems(items, orderMobileNav(titles, chosenSide(order)))
}

/** Moves the assistant to one end of the bottom bar, where its button has room to grow. */
export function orderMobileNav(titles: readonly string[], side?: Side): string[] {
  const unique = [...new Set(titles)]
  const index = unique.indexOf('ai')
  if (index <= 0 || index === unique.length - 1) return unique
  const others = unique.filter((title) => title !== 'ai')
  const isNearStart = index < unique.length / 2
  return (side ?? (isNearStart ? 'start' : 'end')) === 'start' ? ['ai', ...others] : [...others, 'ai']
}

function chosenSide(order: readonly string[]): Side | undefined {
  if (order[0] === 'ai') return 'start'
  return order.length === 0 || order.at(-1) === 'ai' ? 'end' : undefined
}
