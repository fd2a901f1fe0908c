import { QueryClient } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { toLegacyNote } from '../contracts/notes/legacyNote.ts'
import type { Note } from '../contracts/notes/note.ts'
import { buildOptimisticNote } from '../transport/notes/optimisticNote.ts'
import { fakeProcedures } from '../transport/testProcedures.ts'
import { providersOf } from '../transport/testProviders.tsx'
import { EditDraft } from './drafts/EditDraft.ts'
import { useSaveNote } from './useSaveNote.ts'

test('files that another device has added stay, and those that were removed here go', async () => {
  const withFiles = (...ids: string[]): Note => ({
    ...buildOptimisticNote({ content: 'Beans' }),
    id: 'a',
    attachments: ids.map((id) => ({ id, name: id, path: `/api/file/${id}`, mime: '', size: 1 })),
  })
  const calls = fakeProcedures({
    'note.get': () => withFiles('old', 'photo'),
    'note.update': () => withFiles('photo'),
  })
  const { result } = renderHook(() => useSaveNote(vi.fn()), { wrapper: providersOf(new QueryClient()) })
  const note = toLegacyNote(withFiles('old'))
  const request = { content: 'Beans and corn', files: [], references: [] }
  await result.current({ note, draft: new EditDraft(note) }, request)
  expect(calls.find(([procedure]) => procedure === 'note.update')?.[1]).toMatchObject({
    content: 'Beans and corn',
    attachmentIds: ['photo'],
  })
})
