import { getFootnoteDefinition } from '@platejs/footnote'
import type { SlateEditor, TElement } from 'platejs'
import { isAddedLine } from '../../document/trailingLine.ts'

/** Removes the line that the editor kept at the end of the note, above a new footnote: it would be saved as an empty one. */
export function joinFootnotes(editor: SlateEditor, identifier: string) {
  const [, [at = 0] = []] = getFootnoteDefinition(editor, { identifier }) ?? []
  const line = editor.children[at - 1]
  if (line && isAddedLine(line)) editor.tf.removeNodes({ at: [at - 1] })
}

/** Adds footnotes at the end of the note, as new ones are. */
export function addFootnotes(editor: SlateEditor, footnotes: TElement[]) {
  const [first] = footnotes
  if (!first) return
  editor.tf.insertNodes(footnotes, { at: [editor.children.length] })
  joinFootnotes(editor, String(first.identifier))
}
