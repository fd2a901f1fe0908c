import { beforeEach, expect, test } from 'vitest'
import { QuenzoStore } from '../../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { StorageListState } from '../../../stores/state/StorageListState.ts'
import { owned } from '../../../transport/session/deviceOwner.ts'
import { EditDraft } from './EditDraft.ts'

const note = { id: 'a', content: '* one\n* two' }
/** The same text, as the editor serializes it. */
const serialized = '- one\n- two'
const notes = RootStore.Get(QuenzoStore)
const storedDraft = () => notes.getEditDraft(note.id)?.content

beforeEach(() => notes.removeEditDraft(note.id))

test('an unchanged text leaves no draft, a changed one does', async () => {
  const draft = new EditDraft(note)
  draft.save(`${serialized}!`)
  draft.save(serialized)
  await expect.poll(storedDraft).toBeUndefined()
  draft.save(`${serialized}!`)
  expect(new EditDraft(note).initialContent).toBe(`${serialized}!`)

  draft.clear(`${serialized}!`)
  draft.save(`${serialized}!`)
  expect(storedDraft()).toBeUndefined()
})

test('an earlier draft is restored, an empty one is removed', async () => {
  notes.saveEditDraft(note.id, '* three')
  const draft = new EditDraft(note)
  draft.save('- three')
  await expect.poll(storedDraft).toBe('* three')

  notes.saveEditDraft(note.id, ' \u200B')
  expect(new EditDraft(note).initialContent).toBe(note.content)
  expect(storedDraft()).toBeUndefined()
})

test('a draft from another tab is continued, and removed after saving', () => {
  const elsewhere = new StorageListState({ ...owned('editModeNotes') })
  elsewhere.push({ id: note.id, content: 'one, two, three' })
  const draft = new EditDraft(note)
  expect(draft.initialContent).toBe('one, two, three')
  draft.save('one, two, three, four')
  draft.clear('one, two, three, four')
  elsewhere.load()
  expect(elsewhere.list).toEqual([])
})

test('a letter typed after saving and deleted again leaves no draft', () => {
  const draft = new EditDraft(note)
  draft.clear('* one')
  draft.save('* one, X')
  draft.save('* one')
  expect(storedDraft()).toBeUndefined()
})
