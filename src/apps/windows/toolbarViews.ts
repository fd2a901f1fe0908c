import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import { useAppContributions } from '../../stores/frame/appContributions.ts'
import { useFeedReady } from '../../stores/notes/useFeedReady.ts'
import { type RunningView, useRunningViews } from './runningViews.ts'

const isOffered = ({ enabled, collapsed, viewId }: AppContribution) =>
  enabled && !collapsed && viewId !== undefined

const isToolbarView = (item: AppContribution) =>
  item.surface === 'app/toolbar' && item.kind === 'view' && isOffered(item)

/** Returns the views in the toolbar. One under development replaces that of the installed App. */
export function mergeToolbarViews(
  contributions: readonly AppContribution[],
  running: readonly RunningView[],
): RunningView[] {
  const developed = running.filter(({ item }) => isToolbarView(item))
  const installed = contributions.filter(
    (item) => isToolbarView(item) && !developed.some((view) => view.item.appId === item.appId),
  )
  return [...installed.map((item) => ({ item })), ...developed]
}

/** Finds the view to open when an App requests another one. */
export function findToolbarView(
  appId: string,
  contributions: readonly AppContribution[],
  running: readonly RunningView[],
): RunningView | undefined {
  const isAsked = (item: AppContribution) => item.appId === appId && isOffered(item)
  const item = contributions.find(isAsked)
  return running.find((view) => isAsked(view.item)) ?? (item && { item })
}

/** Requested after the first notes, which it would slow down. In milliseconds. */
const delayMs = 600

const none: readonly AppContribution[] = []

export function useToolbarApps() {
  const { data: contributions = none } = useAppContributions('app/toolbar', 'web', useFeedReady(delayMs))
  const running = useRunningViews()
  return { contributions, running }
}

/** Returns the Apps in the toolbar. */
export function useToolbarViews(): RunningView[] {
  const { contributions, running } = useToolbarApps()
  return mergeToolbarViews(contributions, running)
}
