import { useEffect, useEffectEvent, useState } from 'react'
import { useAppContributions } from '../../../../apps/useAppContributions.ts'
import { useContributionLayout } from '../../../../apps/useContributionLayout.ts'
import { useSetContributionLayout } from '../../../../apps/useSetContributionLayout.ts'
import { BaseStore } from '../../../../stores/frame/BaseStore.ts'
import { RootStore } from '../../../../stores/RootStore.ts'
import type { Move } from '../../../../ui/rows/rowOrder.ts'
import {
  appCenterKeys,
  contributionSidebarKey,
  hostSidebarKey,
  hostTitles,
  mergeSidebarOrder,
  moveAmongShown,
} from './sidebarOrder.ts'

interface SidebarOrderOptions {
  /** The built-in entries on screen, in the order that the device has. */
  hostKeys: readonly string[]
  developmentKeys: readonly string[]
  /** Whether the service may be asked already. */
  isReady: boolean
}

/**
 * The keys of the entries on screen, as their user has ordered them, and how to move one. Call it in an observer. The
 * service keeps the order; the device has a copy, so that the next start shows it at once.
 */
export function useSidebarOrder({ hostKeys, developmentKeys, isReady }: SidebarOrderOptions) {
  const base = RootStore.Get(BaseStore)
  const { data: contributions } = useAppContributions('sidebar', 'web', isReady)
  const { data: layout } = useContributionLayout('sidebar', 'web', isReady)
  const { mutate } = useSetContributionLayout()
  /** As people have left it here, until the service refuses it. */
  const [ownOrder, setOwnOrder] = useState<string[]>()
  /** Moves from before the service had told its order, which the device's would overwrite. */
  const [earlyMoves, setEarlyMoves] = useState<Move[]>([])

  const shown = new Set([...hostKeys, ...developmentKeys])
  const apps = (contributions ?? []).filter((app) => !shown.has(contributionSidebarKey(app)))
  const merge = (saved: readonly string[]) =>
    mergeSidebarOrder(hostKeys, apps.map(contributionSidebarKey), developmentKeys, saved)

  const isAnswered = contributions !== undefined && layout !== undefined
  const savedOrder = layout?.order.length ? layout.order : base.sidebarOrder.value.map(hostSidebarKey)
  const order = merge(ownOrder ?? savedOrder)
  const moved = (keys: readonly string[], move: Move) => moveAmongShown(keys, shown, move)

  function keepOnDevice(newOrder: readonly string[]) {
    const titles = hostTitles(newOrder)
    if (titles.join() === hostTitles(hostKeys).join()) return
    const others = base.orderedSidebarItems.filter(({ title }) => !titles.includes(title))
    base.setSidebarOrder([...titles, ...others.map(({ title }) => title)])
  }

  function keep(newOrder: string[]) {
    setOwnOrder(newOrder)
    keepOnDevice(newOrder)
    if (!isAnswered) return
    const collapsed = appCenterKeys(apps, layout.collapsed)
    const newLayout = { target: 'web', surface: 'sidebar', order: newOrder, collapsed } as const
    mutate(newLayout, { onError: () => setOwnOrder(undefined) })
  }

  const takeAnswer = useEffectEvent((saved: string[], isOwn: boolean) => {
    if (earlyMoves.length > 0) {
      setEarlyMoves([])
      keep(saved.length > 0 ? earlyMoves.reduce(moved, merge(saved)) : order)
    } else if (!isOwn) keepOnDevice(order)
  })
  const isOwn = ownOrder !== undefined
  useEffect(() => {
    if (contributions && layout) takeAnswer(layout.order, isOwn)
  }, [contributions, layout, isOwn])

  return {
    keys: order.filter((key) => shown.has(key)),
    move(move: Move) {
      if (!isAnswered) setEarlyMoves([...earlyMoves, move])
      keep(moved(order, move))
    },
  }
}
