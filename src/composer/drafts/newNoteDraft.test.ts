import { expect, test } from 'vitest'
import { NoteType } from '../../contracts/notes/legacyNote.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { newNoteDraft } from './newNoteDraft.ts'

test('a letter stays a note on the list of short ones, and what is begun anew there does not become one', () => {
  const notes = RootStore.Get(QuenzoStore)
  notes.noteTypeDefault = NoteType.NOTE
  newNoteDraft.save('Dear Karl')
  notes.noteTypeDefault = NoteType.QUENZO
  newNoteDraft.save('Dear Karl, and Ben')
  expect(newNoteDraft.type).toBe(NoteType.NOTE)
  newNoteDraft.save('')
  newNoteDraft.save('Milk')
  expect(newNoteDraft.type).toBe(NoteType.QUENZO)
})
