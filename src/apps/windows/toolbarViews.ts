import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import { useAppContributions } from '../../stores/frame/appContributions.ts'
import { useFeedReady } from '../../stores/notes/useFeedReady.ts'
import { type RunningView, useRunningViews } from './runningViews.ts'

const isOffered = ({ enabled, collapsed, viewId }: AppContribution) =>
  enabled && !collapsed && viewId !== undefined

const isToolbarView = (item: AppContribution) =>
  item.surface === 'app/toolbar' && item.kind === 'view' && isOffered(item)

/** The views that the toolbar offers. One under development hides the installed App's. */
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

/** The view that opens when an App asks for another one. */
export function findToolbarView(
  appId: string,
  contributions: readonly AppContribution[],
  running: readonly RunningView[],
): RunningView | undefined {
  const isAsked = (item: AppContribution) => item.appId === appId && isOffered(item)
  const item = contributions.find(isAsked)
  return running.find((view) => isAsked(view.item)) ?? (item && { item })
}

/** Asked for after the first notes, whose loading it would delay. */
const delayMs = 600

const none: readonly AppContribution[] = []

export function useToolbarApps() {
  const { data: contributions = none } = useAppContributions('app/toolbar', 'web', useFeedReady(delayMs))
  const running = useRunningViews()
  return { contributions, running }
}

/** The Apps of the toolbar. */
export function useToolbarViews(): RunningView[] {
  const { contributions, running } = useToolbarApps()
  return mergeToolbarViews(contributions, running)
}
