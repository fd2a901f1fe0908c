import type { PlateEditor } from 'platejs/react'
import type { KeyboardEvent } from 'react'
import { isForInputMethod } from '../platform/inputMethod.ts'
import { isField } from './isField.ts'
import { leaveTag } from './leaveTag.ts'
import { readWholeNote } from './opening/unreadTexts.ts'
import { visibleText } from './opening/visibleText.ts'
import { runShortcut } from './shortcuts.ts'
import { catchUpSelection } from './surface/catchUpSelection.ts'
import { drawPending } from './surface/PendingDrawings.tsx'

/** Keys of the whole editor, caught before the note, its forms or its shortcuts see them. */
export function pressEditorKey(event: KeyboardEvent, editor: PlateEditor, onQuickSend?: () => void) {
  const { nativeEvent, target, currentTarget, key, ctrlKey, metaKey, altKey, shiftKey, repeat } = event
  // A form that floats over the text reports its keys here too.
  if (!(target instanceof Node && currentTarget.contains(target))) return
  if (isForInputMethod(nativeEvent)) {
    event.stopPropagation()
    return
  }
  // A letter brings its place along, except over a selection that reaches over text not read yet. Every other key acts
  // on what the editor holds for selected.
  const isCommand = ctrlKey || metaKey || key.length > 1
  if ((isCommand || !window.getSelection()?.isCollapsed) && !isField(target)) {
    catchUpSelection(editor)
    drawPending(editor)
  }
  if (!isCommand && !isField(target)) leaveTag(editor)
  const swallow = () => {
    event.preventDefault()
    event.stopPropagation()
  }
  const isPlain = (ctrlKey || metaKey) && !altKey
  if (isPlain && key === 'Enter' && !shiftKey && onQuickSend) {
    swallow()
    // A key held down sends once.
    if (!repeat) onQuickSend()
  } else if (isField(target)) {
    return
  } else if (isPlain && key.toLowerCase() === 'a') {
    swallow()
    readWholeNote(editor)
    editor.tf.select(visibleText(editor) ?? [])
  } else if (!editor.api.isReadOnly() && runShortcut(editor, nativeEvent)) {
    swallow()
  }
}
