import type { AppContribution } from '../../../../contracts/appContribution.ts'
import { type Move, moveRow } from '../../../../ui/rows/rowOrder.ts'

const host = 'host:'

/** What a built-in entry is called in the order of all entries. */
export const hostSidebarKey = (title: string) => host + title

/** The titles of the built-in entries among the keys. */
export const hostTitles = (keys: readonly string[]) =>
  keys.filter((key) => key.startsWith(host)).map((key) => key.slice(host.length))

export const contributionSidebarKey = ({
  appId,
  contributionId,
}: Pick<AppContribution, 'appId' | 'contributionId'>) => `app:${appId}:${contributionId}`

/** All entries that there are: first those that the user has placed, then the others, each kind in its own order. */
export function mergeSidebarOrder(
  hostKeys: readonly string[],
  appKeys: readonly string[],
  developmentKeys: readonly string[],
  savedOrder: readonly string[],
): string[] {
  const existing = new Set([...hostKeys, ...appKeys, ...developmentKeys])
  return [...new Set([...savedOrder.filter((key) => existing.has(key)), ...existing])]
}

/** Moves an entry among those on screen. All others keep their places, to be found there when they return. */
export function moveAmongShown(order: readonly string[], shown: ReadonlySet<string>, move: Move): string[] {
  const moved = moveRow(
    order.filter((key) => shown.has(key)),
    move,
  ).values()
  return order.map((key) => (shown.has(key) ? (moved.next().value ?? key) : key))
}

/** The Apps' entries that their user, or the service until that, keeps out of the list. */
export const appCenterKeys = (apps: readonly AppContribution[], moved: readonly string[]) =>
  apps
    .filter((app) => app.collapsed || moved.includes(app.key) || moved.includes(contributionSidebarKey(app)))
    .map(contributionSidebarKey)
