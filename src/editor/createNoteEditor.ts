import { NodeIdPlugin } from 'platejs'
import { createPlateEditor, type PlateEditor } from 'platejs/react'
import { Scrubber } from 'slate'
import { EditorKit } from './EditorKit.ts'
import { withLastLine } from './lastLine.ts'
import { openNote } from './markdown/openNote.ts'
import { settleBlocks } from './opening/settleBlocks.ts'
import { UnreadText } from './opening/UnreadText.ts'
import { unreadTexts } from './opening/unreadTexts.ts'
import { takeShortcuts } from './shortcuts.ts'
import { groupSize } from './surface/groupSize.ts'

// Without this the whole note is written into the message of every failed look-up, and looking for a neighbour
// that is not there is how the editor finds out that it is not there.
Scrubber.setScrubber(() => 'node')

/** An editor that holds the first screenful of a note, and its end. */
export function createNoteEditor(markdown: string): PlateEditor {
  const { parts, read: readPart } = openNote(markdown)
  const read = (part: string) => settleBlocks(readPart(part))
  const [first = '', ...rest] = parts
  const last = rest.pop()
  const start = read(first)
  const blocks = last === undefined ? start : [...start, ...read(last)]
  const editor = createPlateEditor({
    plugins: EditorKit,
    value: withLastLine(blocks),
    // It would run in every block at every key.
    navigationFeedback: false,
  })
  editor.getChunkSize = groupSize
  // What is read or comes back by undo has its names. Looking for each in the whole note takes seconds.
  editor.setOption(NodeIdPlugin, 'filter', () => editor.api.isSaving() !== false)
  takeShortcuts(editor)
  unreadTexts.set(editor, new UnreadText(editor, { parts: rest, read, at: start.length }))
  return editor
}
