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
  hostSidebarKey,
  hostTitles,
  mergeSidebarOrder,
  moveAmongShown,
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
 * The keys of the visible entries in the user's order, and a function to move one. Call it in an observer. The order is
 * stored on the service; the device caches it for the first render of the next visit.
 */
export function useSidebarOrder({ hostKeys, developmentKeys, isReady }: SidebarOrderOptions) {
  const base = RootStore.Get(BaseStore)
  const { data: contributions } = useAppContributions('sidebar', 'web', isReady)
  const { data: layout } = useContributionLayout('sidebar', 'web', isReady)
  const saveLayout = useSetContributionLayout()
  /** Moves made before the service answered: replayed on its order, which the device's would otherwise overwrite. */
  const [earlyMoves, setEarlyMoves] = useState<Move[]>([])

  const shown = new Set([...hostKeys, ...developmentKeys])
  const apps = (contributions ?? []).filter((app) => !shown.has(contributionSidebarKey(app)))
  const merge = (saved: readonly string[]) =>
    mergeSidebarOrder(hostKeys, apps.map(contributionSidebarKey), developmentKeys, saved)

  const isAnswered = contributions !== undefined && layout !== undefined
  const savedOrder =
    isAnswered && layout.order.length > 0 ? layout.order : base.sidebarOrder.value.map(hostSidebarKey)
  const order = merge(savedOrder)
  const moved = (keys: readonly string[], move: Move) => moveAmongShown(keys, shown, move)

  function cacheOnDevice(newOrder: readonly string[]) {
    const titles = hostTitles(newOrder)
    if (titles.join() === hostTitles(hostKeys).join()) return
    const others = base.orderedSidebarItems.filter(({ title }) => !titles.includes(title))
    base.setSidebarOrder([...titles, ...others.map(({ title }) => title)])
  }

  function save(newOrder: string[]) {
    cacheOnDevice(newOrder)
    if (!isAnswered) return
    const collapsed = appCenterKeys(apps, layout.collapsed)
    saveLayout({ target: 'web', surface: 'sidebar', order: newOrder, collapsed })
  }

  const onAnswer = useEffectEvent((saved: string[]) => {
    if (earlyMoves.length > 0) {
      setEarlyMoves([])
      save(saved.length > 0 ? earlyMoves.reduce(moved, merge(saved)) : order)
    } else cacheOnDevice(order)
  })
  useEffect(() => {
    if (contributions && layout) onAnswer(layout.order)
  }, [contributions, layout])

  return {
    keys: order.filter((key) => shown.has(key)),
    move(move: Move) {
      if (!isAnswered) setEarlyMoves([...earlyMoves, move])
      save(moved(order, move))
    },
  }
}
