import { type Descendant, NodeApi, type Point } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import type { EditorBlock } from '../../document.ts'
import { readNote } from '../../markdown/openNote.ts'
import { focusNow } from '../../surface/showNow.ts'

/** Nobody sees it, and notes keep it where they need it. */
const holder = '\u200B'
/** No keyboard writes it. */
const mark = '\uE000'

/**
 * The text for an editor that takes over from a plain field. Markdown drops blanks at its end, where the next word is
 * about to be typed.
 */
export const holdBlanks = (text: string) => (/\s$/.test(text) ? text + holder : text)

/** Where a place in a text is in its document. Nothing when a sign of Markdown there hides it. */
export function placeInDocument(text: string, caret: number, document: Descendant[]): Point | undefined {
  const marked: EditorBlock[] = readNote(text.slice(0, caret) + mark + text.slice(caret))
  for (const [node, path] of NodeApi.texts({ type: '', children: marked })) {
    const offset = node.text.indexOf(mark)
    if (offset < 0) continue
    const found = NodeApi.getIf({ type: '', children: document }, path)
    const isSame = found && 'text' in found && found.text === node.text.replace(mark, '')
    return isSame ? { path, offset } : undefined
  }
  return undefined
}

/** Gives an editor the focus of the field from which it takes over, and the caret where it was there. */
export function takeOverCaret(editor: PlateEditor, text: string, caret: number) {
  const end = editor.api.end([])
  const [last] = (end && editor.api.leaf(end)) ?? []
  if (end && last?.text.endsWith(holder)) {
    const start = { ...end, offset: end.offset - holder.length }
    editor.tf.withoutSaving(() => editor.tf.delete({ at: { anchor: start, focus: end } }))
  }
  const place = caret < text.length ? placeInDocument(text, caret, editor.children) : undefined
  editor.tf.select(place ?? editor.api.end([]))
  focusNow(editor)
}
