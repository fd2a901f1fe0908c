import { getFootnoteDefinition } from '@platejs/footnote'
import type { SlateEditor } from 'platejs'
import { isAddedLine } from '../../document/trailingLine.ts'

/** Removes the line that the editor kept at the end of the note, above a new footnote: it would be saved as an empty one. */
export function joinFootnotes(editor: SlateEditor, identifier: string) {
  const [, [at = 0] = []] = getFootnoteDefinition(editor, { identifier }) ?? []
  const line = editor.children[at - 1]
  if (line && isAddedLine(line)) editor.tf.removeNodes({ at: [at - 1] })
}
