import { ElementApi, type SlateEditor, type TElement } from 'platejs'
import { useSyncExternalStore } from 'react'

interface Watched {
  elements: Set<TElement>
  listeners: Set<() => void>
}

const watched = new WeakMap<SlateEditor, Watched>()

function watch(editor: SlateEditor): Watched {
  const known = watched.get(editor)
  if (known) return known
  const fresh = { elements: new Set<TElement>(), listeners: new Set<() => void>() }
  watched.set(editor, fresh)
  return fresh
}

function findSelected(editor: SlateEditor): Set<TElement> {
  if (!editor.selection) return new Set()
  if (editor.api.isCollapsed()) {
    const [element] = editor.api.void() ?? []
    return new Set(element && [element])
  }
  const entries = editor.api.nodes<TElement>({
    at: editor.selection,
    voids: true,
    match: (node) => ElementApi.isElement(node) && editor.api.isVoid(node),
  })
  return new Set(Array.from(entries, ([element]) => element))
}

/**
 * Tells the tags, formulas and pictures that the selection has reached them or left them. All others hear
 * nothing: asking each tag of a long note at every key would take longer than the key itself.
 */
export function updateSelectedVoids(editor: SlateEditor) {
  const state = watch(editor)
  const elements = findSelected(editor)
  if (elements.size === state.elements.size && [...elements].every((element) => state.elements.has(element)))
    return
  state.elements = elements
  for (const listener of state.listeners) listener()
}

/** Whether a void element lies in the selection. */
export function useIsSelected(editor: SlateEditor, element: TElement): boolean {
  const { listeners } = watch(editor)
  const isSelected = () => watch(editor).elements.has(element)
  return useSyncExternalStore((listener) => {
    listeners.add(listener)
    return () => listeners.delete(listener)
  }, isSelected)
}
