import { useSyncExternalStore } from 'react'

/** An App under development. It takes the place of the installed App with the same key. */
export interface HostSidebarItem {
  key: string
  appId: string
  /** In the user's language. */
  title: string
  icon: string
  active: boolean
  ready: boolean
  open: () => void
}

const items = new Map<string, HostSidebarItem>()
const listeners = new Set<() => void>()
let sorted: readonly HostSidebarItem[] = []

function publish() {
  sorted = [...items.values()].toSorted((a, b) => a.key.localeCompare(b.key))
  for (const listener of listeners) listener()
}

/** Returns a cleanup function. It removes nothing if a newer item has been registered under the same key. */
export function registerHostSidebarItem(item: HostSidebarItem): () => void {
  const own = { ...item }
  items.set(own.key, own)
  publish()
  return () => {
    if (items.get(own.key) !== own) return
    items.delete(own.key)
    publish()
  }
}

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export const useHostSidebarItems = () => useSyncExternalStore(subscribe, () => sorted)
