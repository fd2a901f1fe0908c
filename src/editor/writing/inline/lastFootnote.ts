import type { SlateEditor } from 'platejs'
import { parseWholeNote } from '../../surface/longNotes/UnparsedText.ts'

/** The highest number of a footnote in the note, which those of another text continue. */
export function lastFootnote(editor: SlateEditor): number {
  parseWholeNote(editor)
  const notes = editor.api.nodes({ at: [], match: { type: 'footnoteDefinition' } })
  return Math.max(0, ...[...notes].map(([{ identifier }]) => Number(identifier) || 0))
}
