import type { AppContribution, ContributionLayout } from '../../contracts/apps/appContribution.ts'
import { type Move, moveRow } from '../../ui/sortable/rowOrder.ts'

const host = 'host:'

/** The key of a built-in entry in the saved order. */
export const hostSidebarKey = (title: string) => host + title

/** The titles of the built-in entries among the keys. */
export const hostTitles = (keys: readonly string[]) =>
  keys.filter((key) => key.startsWith(host)).map((key) => key.slice(host.length))

export const contributionSidebarKey = ({
  appId,
  contributionId,
}: Pick<AppContribution, 'appId' | 'contributionId'>) => `app:${appId}:${contributionId}`

/** All existing entries: first those in the saved order, then the rest. */
export function mergeSidebarOrder(
  hostKeys: readonly string[],
  appKeys: readonly string[],
  developmentKeys: readonly string[],
  savedOrder: readonly string[],
): string[] {
  const existing = new Set([...hostKeys, ...appKeys, ...developmentKeys])
  return [...new Set([...savedOrder.filter((key) => existing.has(key)), ...existing])]
}

/** Moves an entry among the visible ones. Hidden entries keep their positions for when they are shown again. */
export function moveAmongShown(order: readonly string[], shown: ReadonlySet<string>, move: Move): string[] {
  const moved = moveRow(
    order.filter((key) => shown.has(key)),
    move,
  ).values()
  return order.map((key) => (shown.has(key) ? (moved.next().value ?? key) : key))
}

/** Keys of the Apps outside the list. The service decides that until the user has arranged the sidebar. */
export const appCenterKeys = (apps: readonly AppContribution[], layout?: ContributionLayout) =>
  apps
    .filter((app) =>
      layout?.order.length
        ? layout.collapsed.includes(app.key) || layout.collapsed.includes(contributionSidebarKey(app))
        : app.collapsed,
    )
    .map(contributionSidebarKey)

/** An App's entry, with its title in the user's language. */
export interface RememberedApp
  extends Pick<
    AppContribution,
    'appId' | 'contributionId' | 'installationId' | 'releaseId' | 'target' | 'icon'
  > {
  title: string
}

/** What the device remembers of the sidebar, so that nothing moves when the Apps have been asked for. */
export interface RememberedSidebar {
  /** The keys of all entries. */
  order: readonly string[]
  /** Keys of the Apps outside the list. */
  center: readonly string[]
  /** By key. */
  apps: Readonly<Record<string, RememberedApp>>
}

/** The saved order with the built-in entries in a new one. Apps keep their positions. */
export function withHostOrder(saved: readonly string[], titles: readonly string[]): string[] {
  const hosts = titles.map(hostSidebarKey)
  const next = hosts.values()
  const order = saved.map((key) => (hosts.includes(key) ? (next.next().value ?? key) : key))
  return [...order, ...next]
}
