import type { SlateEditor } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import type { KeyboardEvent } from 'react'
import { flushSync } from 'react-dom'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { syncSelection } from '../caret/syncSelection.ts'
import { flushPendingRenders } from '../renderNow.tsx'
import { escapedAt } from './escapedAt.ts'
import { isFormField } from './isFormField.ts'
import { keyCombination } from './keyCombination.ts'
import { moveInLine } from './moveInLine.ts'
import { selectAll } from './selectAll.ts'
import { runShortcut } from './shortcuts.ts'

/** Handles keys of the whole editor in the capture phase, before the text, its forms and its shortcuts see them. */
export function handleKeyDown(event: KeyboardEvent, editor: PlateEditor, onQuickSend?: () => void) {
  const { nativeEvent, target, currentTarget, key, ctrlKey, metaKey, altKey, shiftKey, repeat } = event
  const consume = () => {
    event.preventDefault()
    event.stopPropagation()
  }
  const isSendKey = key === 'Enter' && (ctrlKey || metaKey) && !altKey && !shiftKey
  const isInside = target instanceof Node && currentTarget.contains(target)
  // React events also bubble here from portals, such as the form of a link. Only where the AI says that it has changed
  // nothing, there is nothing to decide on before the note is sent.
  const isNotice = target instanceof Element && target.closest('[data-ai-result-toolbar="no changes"]')
  if (!isInside && !(isNotice && isSendKey)) return
  if (isForInputMethod(nativeEvent)) {
    event.stopPropagation()
    return
  }
  // Typed letters carry their own range, unless they replace a selection, which may span text that is not parsed yet.
  // Every other key acts on the editor's selection.
  const isCommand = ctrlKey || metaKey || key.length > 1
  if ((isCommand || !window.getSelection()?.isCollapsed) && !isFormField(target)) {
    syncSelection(editor)
    flushPendingRenders(editor)
  }
  if (!isCommand && !isFormField(target)) moveCaretBehindElement(editor)
  const mayLeave =
    escapedAt.get(editor) === editor.selection || (shiftKey ? isPlainLine(editor) : isBlank(editor))
  if (key === 'Escape' && !isFormField(target)) escapedAt.set(editor, editor.selection)
  else escapedAt.delete(editor)
  if (key === 'Tab' && mayLeave && !isFormField(target)) {
    // The browser moves the focus: people without a mouse would never get past the text. A toolbar that closed only then
    // would take the focus with it.
    event.stopPropagation()
    flushSync(() => editor.tf.blur())
  } else if (isSendKey && onQuickSend) {
    consume()
    if (!repeat) onQuickSend()
  } else if (isFormField(target)) {
    return
  } else if (keyCombination(nativeEvent) === 'mod+a') {
    consume()
    selectAll(editor)
  } else if (
    moveInLine(editor, nativeEvent) ||
    (!editor.api.isReadOnly() && runShortcut(editor, nativeEvent))
  ) {
    consume()
  }
}

/** Whether there is nothing that Tab could indent. */
function isBlank(editor: SlateEditor): boolean {
  const [first, second] = editor.children
  return !second && first?.type === 'p' && first.listStyleType === undefined && editor.api.isEmpty([0])
}

/** Whether there is nothing that Shift+Tab could do. In a sheet, Escape closes it, and does not lead out of the text. */
function isPlainLine(editor: SlateEditor): boolean {
  const [block, path] = editor.api.block() ?? []
  return editor.api.isCollapsed() && path?.length === 1 && !block?.indent
}

/**
 * Moves the caret from a selected tag, date or footnote to the text behind it. The browser would drop a letter typed on
 * what is not editable.
 */
function moveCaretBehindElement(editor: SlateEditor) {
  const selection = window.getSelection()
  if (!selection?.isCollapsed) return
  if (!selection.anchorNode?.parentElement?.closest('[contenteditable="false"]')) return
  syncSelection(editor)
  const [element, path] = editor.api.void() ?? []
  const point = element && path && editor.api.isInline(element) && editor.api.after(path)
  if (!point) return
  editor.tf.select(point)
  const domPoint = editor.api.toDOMPoint(point)
  if (domPoint) selection.collapse(...domPoint)
}
