import type { AppContribution } from '../../contracts/apps/appContribution.ts'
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

/** Keys of the Apps that the user or the service has collapsed out of the list. */
export const appCenterKeys = (apps: readonly AppContribution[], moved: readonly string[]) =>
  apps
    .filter((app) => app.collapsed || moved.includes(app.key) || moved.includes(contributionSidebarKey(app)))
    .map(contributionSidebarKey)

/** The saved order with the built-in entries in a new one. Apps keep their positions. */
export function withHostOrder(saved: readonly string[], titles: readonly string[]): string[] {
  const hosts = titles.map(hostSidebarKey)
  const next = hosts.values()
  const order = saved.map((key) => (hosts.includes(key) ? (next.next().value ?? key) : key))
  return [...order, ...next]
}
