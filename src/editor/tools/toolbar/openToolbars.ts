import type { SlateEditor } from 'platejs'
import { useEditorRef, useFocused } from 'platejs/react'
import { type KeyboardEvent, useSyncExternalStore } from 'react'
import { focusCard } from '../../writing/commenting/focusCard.ts'

/** The toolbars of each editor, the last one opened last. */
const toolbars = new WeakMap<SlateEditor, HTMLElement[]>()

/** Returns a cleanup function. */
export function addToolbar(editor: SlateEditor, toolbar: HTMLElement): () => void {
  const open = toolbars.get(editor) ?? []
  toolbars.set(editor, [...open, toolbar])
  return () => {
    toolbars.set(editor, toolbars.get(editor)?.filter((other) => other !== toolbar) ?? [])
  }
}

/** Whether the text or one of its toolbars has the focus. A toolbar that closed when it gets the focus would lose it. */
export function useFocusWithTools(): boolean {
  const editor = useEditorRef()
  const hasFocus = () =>
    toolbars.get(editor)?.some((toolbar) => toolbar.contains(document.activeElement)) ?? false
  const isInTools = useSyncExternalStore(watchFocus, hasFocus)
  return useFocused() || isInTools
}

function watchFocus(listener: () => void) {
  document.addEventListener('focusin', listener)
  document.addEventListener('focusout', listener)
  return () => {
    document.removeEventListener('focusin', listener)
    document.removeEventListener('focusout', listener)
  }
}

/**
 * Moves the focus at Alt+F10: to the card of the comment or suggestion at the caret, to the toolbar beside the selection, or
 * else to the one above the text. Pressed again, it leads from one toolbar to the next, and at last to the buttons below the
 * text, which belong to the composer.
 */
export function focusTools(event: KeyboardEvent, editor: SlateEditor) {
  if (event.key !== 'F10' || !event.altKey || event.isDefaultPrevented()) return
  if (focusCard(editor)) return event.preventDefault()
  const open = toolbars.get(editor) ?? []
  const current = open.findIndex((toolbar) => toolbar.contains(document.activeElement))
  const next = current === 0 ? undefined : open.at(current > 0 ? current - 1 : -1)
  const composer = editor.api.toDOMNode(editor)?.closest('[data-editor-surface]')
  const button =
    next?.querySelector<HTMLElement>('button[tabindex="0"]') ??
    composer?.querySelector<HTMLElement>(
      ':is([data-editor-bottom-toolbar] button, [data-fullscreen-send-button]):not(:disabled)',
    )
  if (!button) return
  event.preventDefault()
  button.focus({ focusVisible: true })
}
