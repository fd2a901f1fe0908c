import type { SlateEditor } from 'platejs'
import { useSyncExternalStore } from 'react'
import { createListeners } from '../../../platform/createListeners.ts'

/** The medium of each editor whose empty caption is shown, to be written. */
const openIds = new WeakMap<SlateEditor, string>()
const { subscribe, notify } = createListeners()

/** Undefined closes it. */
export function openCaption(editor: SlateEditor, id: string | undefined) {
  if (id) openIds.set(editor, id)
  else openIds.delete(editor)
  notify()
}

export const useIsCaptionOpen = (editor: SlateEditor, id: string | undefined): boolean =>
  useSyncExternalStore(subscribe, () => id !== undefined && openIds.get(editor) === id)
