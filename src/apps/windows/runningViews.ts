import { useSyncExternalStore } from 'react'
import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import type { LoadedCustomView } from '../customView/host/LoadedCustomView.ts'

/** A view under development, which stands in for the installed App. */
export interface RunningView {
  item: AppContribution
  loaded?: LoadedCustomView
  title?: string
}

/** By the Apps' ids. */
const registered = new Map<string, RunningView>()
const listeners = new Set<() => void>()
let snapshot: readonly RunningView[] = []

function report() {
  snapshot = [...registered.values()].sort((a, b) => a.item.appId.localeCompare(b.item.appId))
  for (const listener of listeners) listener()
}

/** Offers a view in place of the installed App's. Returns a function that takes it back. */
export function registerRunningView(view: RunningView): () => void {
  const { appId } = view.item
  registered.set(appId, view)
  report()
  return () => {
    // Another one may have taken its place.
    if (registered.get(appId) !== view) return
    registered.delete(appId)
    report()
  }
}

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export const useRunningViews = () => useSyncExternalStore(subscribe, () => snapshot)
