import { beforeEach, expect, test } from 'vitest'
import { QuenzoStore } from '../../../startup/stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../startup/stores/RootStore.ts'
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
