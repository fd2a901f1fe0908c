import { expect, test } from 'vitest'
import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { changeNote } from '../../transport/notes/noteChanges.ts'
import { buildOptimisticNote } from '../../transport/notes/optimisticNote.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { type ChangeNotes, changeEach } from './changeNotes.ts'
import { archiveNotes, toggleArchived, trashNotes } from './noteEdits.ts'

const [archived, trashed] = [{ archived: true }, { trashed: true }]

// Otherwise a note that somebody has deleted meanwhile would leave the bin, and be read through its link again.
test.each([
  { name: 'archiving', command: archiveNotes, was: {}, sends: { archived: false } },
  { name: 'archiving in the menu', command: toggleArchived, was: {}, sends: { archived: false } },
  { name: 'a return from the archive', command: toggleArchived, was: archived, sends: archived },
  {
    name: 'a return from the bin',
    command: toggleArchived,
    was: trashed,
    sends: { ...trashed, archived: false },
  },
  { name: 'a deletion in the archive', command: trashNotes, was: archived, sends: { trashed: false } },
])('undo after $name changes back only what that has changed', async ({ command, was, sends }) => {
  const note = { ...buildOptimisticNote({ content: 'Beans' }), ...was }
  const calls = fakeProcedures({ 'note.update': () => note })
  const undoOnly: ChangeNotes = async (notes, _edit, _done, undo) =>
    undo ? changeEach(notes, undo, changeNote) : []
  await command([toLegacyNote(note)], undoOnly)
  const { archived, trashed } = Object(calls[0]?.[1])
  expect({ archived, trashed }).toEqual({ archived: undefined, trashed: undefined, ...sends })
})
