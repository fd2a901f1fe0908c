import type { RouterItem } from './navigationItems.ts'
import { withoutEnd } from './noteListPaths.ts'

const isUnderApps = (path: string) => path.startsWith('/apps/')

/** Running an App and developing one are places of their own, not pages of the marketplace. */
const isInMarketplace = (path: string) => isUnderApps(path) && !/^\/apps\/(?:run\/|developer|dev$)/.test(path)

export const isActiveItem = (path: string, { href }: RouterItem) =>
  withoutEnd(path) === href || (href === '/apps' && isInMarketplace(path))

/** The item that a path belongs to. One that leads there already stays: it may be none of the built-in ones. */
export function itemOfPath(
  path: string,
  items: readonly RouterItem[],
  current: RouterItem | undefined,
): RouterItem | undefined {
  const href = isUnderApps(path) ? '/apps' : withoutEnd(path)
  return current?.href === href ? current : items.find((item) => item.href === href)
}

/** Pages that no item leads to. */
const titles: Record<string, string> = {
  '/review': 'daily-review',
  '/detail': 'detail',
  '/all': 'total',
  '/todo': 'todo',
  '/liquid-lab': 'Liquid Lab',
}

/** The header's title, as a translation key. */
export const pageTitle = (path: string, item: RouterItem | undefined) =>
  titles[withoutEnd(path)] ?? item?.title ?? ''
