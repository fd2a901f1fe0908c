import { focusManager } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { EditDraft } from '../../composer/drafts/EditDraft.ts'
import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { buildOptimisticNote } from '../../transport/notes/optimisticNote.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { useFreshNote } from './useFreshNote.ts'

test('a note with unsent words is known to be shared once its window is shown again', async () => {
  let note = { ...buildOptimisticNote({ content: 'Beans' }), id: 'a' }
  fakeProcedures({ 'note.get': () => note })
  const { result } = renderHook(() => useFreshNote(toLegacyNote(note)))
  await waitFor(() => expect(result.current.isLatest).toBe(true))
  new EditDraft(toLegacyNote(note)).save('Beans and corn')
  note = { ...note, content: 'Peas', isShare: true }
  focusManager.setFocused(true)
  await waitFor(() => expect(RootStore.Get(QuenzoStore).curSelectedNote?.isShare).toBe(true))
  expect(result.current.note.content).toBe('Beans')
})
