import type { SlateEditor } from 'platejs'
import type { KeyboardEvent } from 'react'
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
