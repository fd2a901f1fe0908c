import { useSyncExternalStore } from 'react'
import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import type { LoadedCustomView } from '../customView/host/LoadedCustomView.ts'

/** An App's view. One under development replaces that of the installed App. */
export interface RunningView {
  item: AppContribution
  loaded?: LoadedCustomView
  title?: string
}

/** By App id. */
const registered = new Map<string, RunningView>()
const listeners = new Set<() => void>()
let snapshot: readonly RunningView[] = []

function report() {
  snapshot = [...registered.values()].sort((a, b) => a.item.appId.localeCompare(b.item.appId))
  for (const listener of listeners) listener()
}

/** Replaces the view of the installed App. Returns a cleanup function. */
export function registerRunningView(view: RunningView): () => void {
  const { appId } = view.item
  registered.set(appId, view)
  report()
  return () => {
    // It may have been replaced meanwhile.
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
