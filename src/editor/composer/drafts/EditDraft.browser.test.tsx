import { beforeEach, expect, test } from 'vitest'
import { QuenzoStore } from '../../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { StorageListState } from '../../../stores/StorageListState.ts'
import { owned } from '../../../transport/deviceOwner.ts'
import { EditDraft } from './EditDraft.ts'

const note = { id: 'a', content: '* one\n* two' }
/** The same text, as an editor writes it. */
const rewritten = '- one\n- two'
const notes = RootStore.Get(QuenzoStore)
const kept = () => notes.getEditDraft(note.id)?.content

beforeEach(() => notes.removeEditDraft(note.id))

test('a text that nobody changed leaves no draft, every other one does', async () => {
  const draft = new EditDraft(note)
  draft.keep(`${rewritten}!`)
  draft.keep(rewritten)
  await expect.poll(kept).toBeUndefined()
  draft.keep(`${rewritten}!`)
  expect(new EditDraft(note).opened).toBe(`${rewritten}!`)

  draft.finish(`${rewritten}!`)
  draft.keep(`${rewritten}!`)
  expect(kept()).toBeUndefined()
})

test('a draft that was there stays as it was, one without words goes', async () => {
  notes.saveEditDraft(note.id, '* three')
  const draft = new EditDraft(note)
  draft.keep('- three')
  await expect.poll(kept).toBe('* three')

  notes.saveEditDraft(note.id, ' \u200B')
  expect(new EditDraft(note).opened).toBe(note.content)
  expect(kept()).toBeUndefined()
})

test('words that another page left to the note are gone on with, and saved with it', () => {
  const elsewhere = new StorageListState({ ...owned('editModeNotes') })
  elsewhere.push({ id: note.id, content: 'one, two, three' })
  const draft = new EditDraft(note)
  expect(draft.opened).toBe('one, two, three')
  draft.keep('one, two, three, four')
  draft.finish('one, two, three, four')
  elsewhere.load()
  expect(elsewhere.list).toEqual([])
})

test('a letter that was typed after saving and taken back is no draft', () => {
  const draft = new EditDraft(note)
  draft.finish('* one')
  draft.keep('* one, X')
  draft.keep('* one')
  expect(kept()).toBeUndefined()
})
