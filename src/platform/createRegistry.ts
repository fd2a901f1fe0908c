import { useSyncExternalStore } from 'react'
import { createListeners } from './createListeners.ts'

/** What some components register and others show, in the order of the keys. */
export function createRegistry<Item extends object>(keyOf: (item: Item) => string) {
  const items = new Map<string, Item>()
  const { subscribe, notify } = createListeners()
  let sorted: readonly Item[] = []

  function publish() {
    sorted = [...items.values()].sort((a, b) => keyOf(a).localeCompare(keyOf(b)))
    notify()
  }

  return {
    /** Replaces the item with the same key. Returns a cleanup function, which leaves a newer one alone. */
    register(item: Item) {
      const own = { ...item }
      const key = keyOf(own)
      items.set(key, own)
      publish()
      return () => {
        if (items.get(key) !== own) return
        items.delete(key)
        publish()
      }
    },
    useItems: () => useSyncExternalStore(subscribe, () => sorted),
  }
}
