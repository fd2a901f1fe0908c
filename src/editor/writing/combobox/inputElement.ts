import { NodeApi, type Path, PathApi, type SlateEditor, type TElement, TextApi } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { isOutsideCodeBlock } from '../../document/isOutsideCodeBlock.ts'
import { withoutDirtyPaths } from '../../document/withoutDirtyPaths.ts'
import { forgetPendingInput } from '../../surface/androidInput.ts'
import { focusNow, renderNow } from '../../surface/renderNow.tsx'
import { isInInlineCode } from '../rules/isInInlineCode.ts'
import { textBeforeCaret } from '../rules/textBeforeCaret.ts'
import type { CancelReason } from './ComboboxContext.ts'

interface OpenInput {
  element: TElement
  value: string
}

/** The open combobox of each editor and its text. An editor that unmounts still saves both. */
export const openInputs = new WeakMap<SlateEditor, OpenInput>()

/** The path of the open combobox, if there is one. */
export function openInputPath(editor: SlateEditor): Path | undefined {
  const { element } = openInputs.get(editor) ?? {}
  const path = element && editor.api.findPath(element)
  return path && NodeApi.get(editor, path)?.type === element.type ? path : undefined
}

interface Trigger {
  /** The typed character that opens the combobox. */
  character: string
  /** Matches the character before it, or an empty string at the start of a block. */
  after: RegExp
  /** The type of the element that renders the combobox. */
  input: string
}

type InsertText = SlateEditor['tf']['insertText']

/** What Japanese and Chinese keyboards type for these. The key of the slash types "、" there. */
const alternatives: Record<string, string[]> = { '#': ['＃'], '/': ['／', '、'] }

/** Wraps `insertText` so that a trigger character inserts the element of a combobox instead. */
export const openOnTrigger =
  (editor: SlateEditor, insertText: InsertText, { character, after, input }: Trigger): InsertText =>
  (text, options) => {
    const canOpen = () => {
      const before = textBeforeCaret(editor)
      return after.test(before.slice(-1)) && !isInInlineCode(editor, before)
    }
    const isTrigger =
      (text === character || alternatives[character]?.includes(text)) &&
      !options?.at &&
      editor.api.isCollapsed() &&
      isOutsideCodeBlock({ editor }) &&
      canOpen()
    if (!isTrigger || !insertInput(editor, { type: input, trigger: text })) insertText(text, options)
  }

/** Splits the text at the caret, and inserts the element of a combobox between its halves. */
function insertInput(editor: SlateEditor, { type, trigger }: { type: string; trigger: string }): boolean {
  const { path = [], offset = 0 } = editor.selection?.anchor ?? {}
  const leaf = NodeApi.get(editor, path)
  if (!TextApi.isText(leaf) || editor.api.void()) return false
  const { text, ...properties } = leaf
  const at = PathApi.next(path)
  const element = { type, trigger, userId: editor.meta.userId, children: [{ text: '' }] }
  forgetPendingInput(editor, path)
  withoutTrace(editor, () => {
    editor.tf.apply({ type: 'split_node', path, position: offset, properties })
    editor.tf.apply({ type: 'insert_node', path: at, node: element })
    editor.tf.select(at)
  })
  openInputs.set(editor, { element, value: '' })
  renderNow(editor)
  return true
}

/** Removes the element of a combobox, and joins the text around it again. */
export function removeInput(editor: PlateEditor, element: TElement) {
  openInputs.delete(editor)
  const path = editor.api.findPath(element)
  const previous = path && PathApi.previous(path)
  const before = previous && NodeApi.get(editor, previous)
  const after = path && NodeApi.get(editor, PathApi.next(path))
  if (!path || !TextApi.isText(before) || !TextApi.isText(after)) return
  const { text, ...properties } = after
  withoutTrace(editor, () => {
    editor.tf.apply({ type: 'remove_node', path, node: element })
    editor.tf.apply({ type: 'merge_node', path, position: before.text.length, properties })
  })
}

/**
 * Applies a change that a later call reverts exactly. The undo history is kept aside meanwhile: the framework would adapt
 * its steps to each of the two changes, and lose words on the way.
 */
function withoutTrace(editor: SlateEditor, change: () => void) {
  const { history } = editor
  editor.history = { undos: [], redos: [] }
  try {
    withoutDirtyPaths(editor, change)
  } finally {
    editor.history = history
  }
}

/**
 * Closes a combobox without a choice. The typed text stays as plain text. Backspace deletes it, as a step that undo can
 * revert.
 */
export function cancelInput(editor: PlateEditor, element: TElement, typed: string, reason: CancelReason) {
  const path = editor.api.findPath(element)
  const previous = path && PathApi.previous(path)
  // The text node before the element keeps its path when the element is removed.
  const before = previous && editor.api.end(previous)
  if (!before) return
  removeInput(editor, element)
  if (reason !== 'backspace' || typed.length > 1) editor.tf.insertText(typed, { at: before })
  if (reason === 'backspace' && typed.length > 1) {
    const end = { ...before, offset: before.offset + typed.length }
    editor.tf.withNewBatch(() => editor.tf.delete({ at: { anchor: before, focus: end } }))
  }
  if (reason === 'blur' || reason === 'deselect') return
  if (reason === 'arrowLeft' || reason === 'arrowRight') editor.tf.move({ reverse: reason === 'arrowLeft' })
  focusNow(editor)
}

/** Closes the open combobox before the note is changed from outside, and keeps its text. */
export function closeInput(editor: PlateEditor) {
  const { element, value = '' } = openInputs.get(editor) ?? {}
  if (element && openInputPath(editor)) cancelInput(editor, element, `${element.trigger}${value}`, 'deselect')
}
