import type { PlateEditor } from 'platejs/react'
import { expect, test } from 'vitest'
import { edit, notes, randomEdits, textEdits } from '../../randomWriting/randomEdits.ts'
import { openNote, storedNote } from '../../testNote.ts'
import { decideSuggestions } from './recordSuggestions.ts'
import { SuggestionPlugin } from './SuggestionPlugin.ts'

/** The lines of a note without its marks. The kind of a line changes at once. */
const linesOf = (editor: PlateEditor) =>
  storedNote(editor)
    .replace(/\u200B|&#x20;|\*\*|^ *[->#] |<!-- -->/gm, '')
    .replace(/\s*\n\s*/g, '\n')
    .trim()

const suggest = { kind: 'suggest', from: 0, to: 0 }
const kinds = {
  ...textEdits,
  suggest: (editor: PlateEditor) => editor.setOption(SuggestionPlugin, 'isSuggesting', true),
}

const count = Number(import.meta.env.VITE_SEEDS ?? 20)

test.each(Array.from({ length: count }, (_, seed) => seed))(
  'no word is lost by random suggestions (seed %i)',
  async (seed) => {
    const note = notes[seed % notes.length] ?? ''
    const edits = randomEdits(seed, textEdits)
    const edited = linesOf(await edit(note, edits, kinds))
    const editor = await edit(note, [suggest, ...edits], kinds)
    expect(linesOf(editor), 'as it is sent').toBe(edited)
    decideSuggestions(editor, () => 'reject')
    expect(linesOf(editor), 'rejected').toBe(linesOf(openNote(note)))
    const undone = await edit(note, [suggest, ...edits], kinds)
    while (undone.history.undos.length > 0) undone.tf.undo()
    expect(linesOf(undone), 'undone').toBe(linesOf(openNote(note)))
  },
)
