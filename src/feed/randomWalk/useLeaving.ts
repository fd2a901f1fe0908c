import { useCallback, useState } from 'react'

/** Items that have left a list, until `remove` is called: they stay mounted while they move away. */
export function useLeaving<Item extends { id: string }>(items: readonly Item[]) {
  const [last, setLast] = useState(items)
  const [leaving, setLeaving] = useState<readonly Item[]>([])
  if (last !== items && !isSame(last, items)) {
    const ids = new Set(items.map(({ id }) => id))
    const gone = [...leaving.filter(({ id }) => !last.some((item) => item.id === id)), ...last]
    setLast(items)
    setLeaving(gone.filter(({ id }) => !ids.has(id)))
  }
  const remove = useCallback((id: string) => setLeaving((all) => all.filter((item) => item.id !== id)), [])
  // An item that has come back must not be there twice.
  return { leaving: leaving.filter(({ id }) => !items.some((item) => item.id === id)), remove }
}

const isSame = (one: readonly object[], other: readonly object[]) =>
  one.length === other.length && one.every((item, index) => item === other[index])
