import { useMemo, useRef, useState } from 'react'
import { usePageStep } from '../../ui/controls/back/useOverlayBack.tsx'

export type ClickModifiers = Pick<MouseEvent, 'ctrlKey' | 'metaKey' | 'shiftKey'>

export interface FinderSelection<Item extends { id: string } = { id: string }> {
  /** Includes files that are no longer listed, because a search or another folder hides them. */
  selectedIds: ReadonlySet<string>
  /** The selected files that are listed, in the order of the list. Commands apply to these. */
  selectedItems: readonly Item[]
  isSelected: (id: string) => boolean
  onItemClick: (id: string, modifiers: ClickModifiers) => void
  selectOnly: (id: string) => void
  /** Returns the files for a menu on this one: all that are selected, or else this one, which becomes the selection. */
  itemsForMenu: (item: Item) => readonly Item[]
  replace: (ids: Iterable<string>) => void
  clear: () => void
  /** The current selection, with changes that have not been rendered yet. */
  snapshot: () => ReadonlySet<string>
}

interface SelectionState {
  ids: ReadonlySet<string>
  /** The file where a range begins. Its position would not do: an upload moves all files. */
  anchor?: string
}

const nothing: SelectionState = { ids: new Set() }

/** Selects files as desktop file managers do: one by one, with Ctrl or Command, and in ranges with Shift. */
export function useFinderSelection<Item extends { id: string }>(
  items: readonly Item[],
): FinderSelection<Item> {
  const [state, setState] = useState(nothing)
  // Two actions can follow each other before the next render.
  const latest = useRef(state)
  const commit = (next: SelectionState) => {
    latest.current = next
    setState((shown) => (isSameSet(shown.ids, next.ids) ? shown : next))
  }

  const selectOnly = (id: string) => commit({ ids: new Set([id]), anchor: id })

  const clear = () => {
    if (latest.current.ids.size > 0) commit(nothing)
  }

  const { ids } = state
  const selectedItems = useMemo(() => items.filter(({ id }) => ids.has(id)), [items, ids])
  usePageStep(selectedItems.length > 0, clear)
  return {
    selectedIds: ids,
    selectedItems,
    isSelected: (id) => ids.has(id),
    onItemClick: (id, modifiers) => commit(clickItem(latest.current, items, id, modifiers)),
    selectOnly,
    itemsForMenu(item) {
      if (ids.has(item.id)) return selectedItems
      selectOnly(item.id)
      return [item]
    },
    replace: (next) => commit({ ...latest.current, ids: new Set(next) }),
    clear,
    snapshot: () => latest.current.ids,
  }
}

/** The selection after a click on a file. */
export function clickItem(
  { ids, anchor }: SelectionState,
  items: readonly { id: string }[],
  id: string,
  { ctrlKey, metaKey, shiftKey }: ClickModifiers,
): SelectionState {
  const isAdding = ctrlKey || metaKey
  const first = shiftKey ? items.findIndex((item) => item.id === anchor) : -1
  if (first >= 0) {
    const last = items.findIndex((item) => item.id === id)
    const range = items.slice(Math.min(first, last), Math.max(first, last) + 1).map((item) => item.id)
    return { ids: new Set(isAdding ? [...ids, ...range] : range), anchor }
  }
  if (!isAdding) return { ids: new Set([id]), anchor: id }
  return { ids: new Set(ids.has(id) ? [...ids].filter((other) => other !== id) : [...ids, id]), anchor: id }
}

const isSameSet = (a: ReadonlySet<string>, b: ReadonlySet<string>) =>
  a.size === b.size && [...a].every((id) => b.has(id))
