import { PathApi, type SlateEditor, type TElement } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { isOutsideCodeBlock } from '../document/isOutsideCodeBlock.ts'
import { textBeforeCaret } from '../rules/textBeforeCaret.ts'
import { focusNow, renderNow } from '../surface/renderNow.tsx'
import type { CancelReason } from './ComboboxContext.ts'

interface OpenInput {
  element: TElement
  value: string
}

/** The open combobox of each editor and its text. An editor that unmounts still saves both. */
export const openInputs = new WeakMap<SlateEditor, OpenInput>()

interface Trigger {
  /** The typed character that opens the combobox. */
  character: string
  /** Matches the character before it, or an empty string at the start of a block. */
  after: RegExp
  /** The type of the element that renders the combobox. */
  input: string
}

type InsertText = SlateEditor['tf']['insertText']

/** Wraps `insertText` so that a trigger character inserts the element of a combobox instead. */
export const openOnTrigger =
  (editor: SlateEditor, insertText: InsertText, { character, after, input }: Trigger): InsertText =>
  (text, options) => {
    const isTrigger =
      text === character &&
      !options?.at &&
      editor.api.isCollapsed() &&
      isOutsideCodeBlock({ editor }) &&
      after.test(textBeforeCaret(editor).slice(-1))
    if (!isTrigger) return insertText(text, options)
    editor.tf.withoutSaving(() =>
      editor.tf.insertNodes({
        type: input,
        trigger: character,
        userId: editor.meta.userId,
        children: [{ text: '' }],
      }),
    )
    renderNow(editor)
  }

/** Removes the element of a combobox. Like its insertion, this is not in the undo history, or undo would reopen it. */
export function removeInput(editor: PlateEditor, element: TElement) {
  const at = editor.api.findPath(element)
  if (at) editor.tf.withoutSaving(() => editor.tf.removeNodes({ at }))
}

/** Closes a combobox without a choice. Except after Backspace, the typed text stays as plain text. */
export function cancelInput(editor: PlateEditor, element: TElement, typed: string, reason: CancelReason) {
  const path = editor.api.findPath(element)
  if (!path) return
  // The text node before the element keeps its path when the element is removed.
  const before = editor.api.end(PathApi.previous(path) ?? path)
  removeInput(editor, element)
  if (reason !== 'backspace') editor.tf.insertText(typed, { at: before })
  if (reason === 'blur' || reason === 'deselect') return
  if (reason === 'arrowLeft' || reason === 'arrowRight') editor.tf.move({ reverse: reason === 'arrowLeft' })
  focusNow(editor)
}
