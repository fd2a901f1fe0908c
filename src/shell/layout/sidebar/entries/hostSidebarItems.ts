import { useSyncExternalStore } from 'react'

/** An App that its developer tries out. It stands where the installed one of the same key would. */
export interface HostSidebarItem {
  key: string
  appId: string
  /** In the user's language. */
  title: string
  icon: string
  /** Its page is on screen. */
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

/** Answers the function that takes the entry away again, unless a newer one stands in its place. */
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
