import type { SlateEditor } from 'platejs'
import { useSyncExternalStore } from 'react'

/** The medium of each editor whose empty caption is shown, to be written. */
const openIds = new WeakMap<SlateEditor, string>()
const listeners = new Set<() => void>()

/** Undefined closes it. */
export function openCaption(editor: SlateEditor, id: string | undefined) {
  if (id) openIds.set(editor, id)
  else openIds.delete(editor)
  for (const listener of listeners) listener()
}

const subscribe = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export const useIsCaptionOpen = (editor: SlateEditor, id: string | undefined): boolean =>
  useSyncExternalStore(subscribe, () => id !== undefined && openIds.get(editor) === id)
