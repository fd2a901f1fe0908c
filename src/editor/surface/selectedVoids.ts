import { ElementApi, type SlateEditor, type TElement } from 'platejs'
import { useSyncExternalStore } from 'react'
import { createListeners } from '../../platform/createListeners.ts'

interface SelectedVoids {
  elements: Set<TElement>
  listeners: ReturnType<typeof createListeners>
}

const stateOf = new WeakMap<SlateEditor, SelectedVoids>()

/** Whether a void element, such as a tag, a formula or an image, is selected. */
export const useIsSelected = (editor: SlateEditor, element: TElement): boolean =>
  useSyncExternalStore(selectedVoids(editor).listeners.subscribe, () =>
    selectedVoids(editor).elements.has(element),
  )

/**
 * Notifies the void elements when those in the selection have changed. Subscribing each of them to the editor's selection
 * would more than double the work per key in a long note.
 */
export function updateSelectedVoids(editor: SlateEditor) {
  const state = selectedVoids(editor)
  const elements = findSelected(editor)
  if (elements.size === state.elements.size && [...elements].every((element) => state.elements.has(element)))
    return
  state.elements = elements
  state.listeners.notify()
}

function selectedVoids(editor: SlateEditor): SelectedVoids {
  const known = stateOf.get(editor)
  if (known) return known
  const state = { elements: new Set<TElement>(), listeners: createListeners() }
  stateOf.set(editor, state)
  return state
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
