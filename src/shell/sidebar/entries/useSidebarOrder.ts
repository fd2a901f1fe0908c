import { useEffect, useEffectEvent, useState } from 'react'
import {
  useAppContributions,
  useContributionLayout,
  useSetContributionLayout,
} from '../../../stores/frame/appContributions.ts'
import { BaseStore } from '../../../stores/frame/BaseStore.ts'
import {
  appCenterKeys,
  contributionSidebarKey,
  hostTitles,
  mergeSidebarOrder,
  moveAmongShown,
  withHostOrder,
} from '../../../stores/frame/sidebarOrder.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import type { Move } from '../../../ui/sortable/rowOrder.ts'

interface SidebarOrderOptions {
  /** The visible built-in entries, in the order stored on the device. */
  hostKeys: readonly string[]
  developmentKeys: readonly string[]
  /** Holds the requests back until the first notes have loaded. */
  isReady: boolean
}

/**
 * The visible entries in the user's order, those in the App Center, and functions to move one. Call it in an observer.
 * All this is stored on the service; the device remembers it for the first render of the next visit.
 */
export function useSidebarOrder({ hostKeys, developmentKeys, isReady }: SidebarOrderOptions) {
  const base = RootStore.Get(BaseStore)
  const { data: contributions } = useAppContributions('sidebar', 'web', isReady)
  const { data: layout } = useContributionLayout('sidebar', 'web', isReady)
  const saveLayout = useSetContributionLayout()
  /** Moves made before the service answered: replayed on its order, which the device's would otherwise overwrite. */
  const [earlyMoves, setEarlyMoves] = useState<Move[]>([])

  const remembered = base.rememberedSidebar.value
  const chosen = base.sidebarOrder.value
  const appKeys = (contributions?.map(contributionSidebarKey) ?? Object.keys(remembered.apps)).filter(
    (key) => !developmentKeys.includes(key),
  )
  const merge = (saved: readonly string[]) => mergeSidebarOrder(hostKeys, appKeys, developmentKeys, saved)

  const isAnswered = contributions !== undefined && layout !== undefined
  const center = (contributions ? appCenterKeys(contributions, layout) : remembered.center).filter((key) =>
    appKeys.includes(key),
  )
  const savedOrder =
    isAnswered && layout.order.length > 0
      ? layout.order
      : withHostOrder(remembered.order, chosen.length > 0 ? chosen : hostTitles(hostKeys))
  const order = merge(savedOrder)
  const shown = new Set(order.filter((key) => !center.includes(key)))
  const moved = (keys: readonly string[], move: Move) => moveAmongShown(keys, shown, move)

  function rememberOnDevice(newOrder: readonly string[], newCenter: readonly string[]) {
    base.rememberedSidebar.save({ ...base.rememberedSidebar.value, order: newOrder, center: newCenter })
    const hosts = hostTitles(newOrder)
    if (hosts.join() === hostTitles(hostKeys).join()) return
    const others = base.orderedSidebarItems.filter(({ title }) => !hosts.includes(title))
    base.setSidebarOrder([...hosts, ...others.map(({ title }) => title)])
  }

  function save(newOrder: string[], newCenter = center) {
    rememberOnDevice(newOrder, newCenter)
    if (isAnswered) saveLayout({ target: 'web', surface: 'sidebar', order: newOrder, collapsed: newCenter })
  }

  const onAnswer = useEffectEvent((saved: string[]) => {
    if (earlyMoves.length > 0) {
      setEarlyMoves([])
      save(saved.length > 0 ? earlyMoves.reduce(moved, merge(saved)) : order)
    } else rememberOnDevice(order, center)
  })
  useEffect(() => {
    if (contributions && layout) onAnswer(layout.order)
  }, [contributions, layout])

  return {
    /** The keys of the visible entries. */
    order: [...shown],
    /** The user's Apps by key, once the service has answered. */
    apps: contributions && new Map(contributions.map((app) => [contributionSidebarKey(app), app])),
    center,
    move(move: Move) {
      if (!isAnswered) setEarlyMoves([...earlyMoves, move])
      save(moved(order, move))
    },
    /** Moves an App to the App Center or back to its place. Undefined until the service has answered. */
    collapse: isAnswered
      ? (key: string, isCollapsed: boolean) =>
          save(
            order,
            appKeys.filter((other) => (other === key ? isCollapsed : center.includes(other))),
          )
      : undefined,
  }
}
