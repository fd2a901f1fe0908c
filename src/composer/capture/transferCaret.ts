import { type Descendant, NodeApi, type Point } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import type { EditorBlock } from '../../editor/document/document.ts'
import { parseNote } from '../../editor/markdown/parseNote.ts'
import { focusNow } from '../../editor/surface/renderNow.tsx'

/** A zero-width space, which Markdown keeps. */
const zeroWidthSpace = '\u200B'
/** A private-use character, which no keyboard types. */
const marker = '\uE000'

/** Protects a space at the end of the text, where the next word is about to be typed. Markdown would drop it. */
export const keepTrailingSpace = (text: string) => (/\s$/.test(text) ? text + zeroWidthSpace : text)

/** Removes what `keepTrailingSpace` has added, once the editor has the text. */
export function releaseTrailingSpace(editor: PlateEditor) {
  const end = editor.api.end([])
  const [last] = (end && editor.api.leaf(end)) ?? []
  if (end && last?.text.endsWith(zeroWidthSpace)) {
    const start = { ...end, offset: end.offset - zeroWidthSpace.length }
    editor.tf.withoutSaving(() => editor.tf.delete({ at: { anchor: start, focus: end } }))
  }
}

/** Focuses an editor that replaces a plain textarea, with the caret where it was in the textarea. */
export function transferCaret(editor: PlateEditor, text: string, caret: number) {
  const point = caret < text.length ? findCaretPoint(text, caret, editor.children) : undefined
  editor.tf.select(point ?? editor.api.end([]))
  focusNow(editor)
}

/** The point in a document for a caret offset in its Markdown. Undefined inside Markdown syntax. */
export function findCaretPoint(text: string, caret: number, document: Descendant[]): Point | undefined {
  const marked: EditorBlock[] = parseNote(text.slice(0, caret) + marker + text.slice(caret))
  for (const [node, path] of NodeApi.texts({ type: '', children: marked })) {
    const offset = node.text.indexOf(marker)
    if (offset < 0) continue
    const found = NodeApi.getIf({ type: '', children: document }, path)
    const isSame = found && 'text' in found && found.text === node.text.replace(marker, '')
    return isSame ? { path, offset } : undefined
  }
  return undefined
}
