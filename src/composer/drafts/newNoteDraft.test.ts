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

test('what is typed before the editor has loaded stands behind open suggestions, and changes none', () => {
  const suggested = { text: 'jam', suggestion: true }
  const type = (...contents: string[]) => {
    newNoteDraft.save('Bread and jam', JSON.stringify([{ type: 'p', children: [suggested] }]))
    for (const content of contents) newNoteDraft.saveTyped(content)
    return [newNoteDraft.read(), JSON.parse(newNoteDraft.readSuggested() ?? '')[0].children]
  }
  expect(type('Bread and jam,', 'Bread and jam', 'Bread and jam ni', 'Bread and jam 你')).toEqual([
    'Bread and jam 你',
    [suggested, { text: ' 你' }],
  ])
  expect(type('Bread and ja')).toEqual(['Bread and jam', [suggested]])
})
