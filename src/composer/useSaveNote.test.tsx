import { QueryClient } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { toEditorFiles } from '../attachments/toEditorFiles.ts'
import { NoteType, toLegacyNote } from '../contracts/notes/legacyNote.ts'
import type { Note } from '../contracts/notes/note.ts'
import { RootStore } from '../stores/RootStore.ts'
import { ToastPlugin } from '../stores/toasts/Toast.ts'
import { translations } from '../texts/translations.ts'
import { buildOptimisticNote } from '../transport/notes/optimisticNote.ts'
import { fakeProcedures } from '../transport/testProcedures.ts'
import { providersOf } from '../transport/testProviders.tsx'
import { EditDraft } from './drafts/EditDraft.ts'
import { useSaveNote } from './useSaveNote.ts'

const noteWith = (...ids: string[]): Note => ({
  ...buildOptimisticNote({ content: 'Beans' }),
  id: 'a',
  attachments: ids.map((id) => ({ id, name: id, path: `/api/file/${id}`, mime: '', size: 1 })),
})

/** Opens a note and saves other words. Its files have been removed in the editor. */
async function rewrite(opened: Note, content = 'Beans and corn') {
  const { result } = renderHook(() => useSaveNote(vi.fn()), { wrapper: providersOf(new QueryClient()) })
  const note = toLegacyNote(opened)
  const draft = new EditDraft(note)
  draft.settle()
  await result.current({ note, draft }, { content, files: [], references: [] })
}

test('files and links that another device has added stay, and files that were removed here go', async () => {
  const calls = fakeProcedures({
    'note.get': () => ({ ...noteWith('old', 'photo'), references: [{ toNoteId: 'b' }] }),
    'note.update': () => noteWith('photo'),
  })
  await rewrite(noteWith('old'))
  expect(calls.find(([procedure]) => procedure === 'note.update')?.[1]).toMatchObject({
    content: 'Beans and corn',
    attachmentIds: ['photo'],
    references: ['b'],
  })
})

test('the message says so if the note was archived on another device', async () => {
  const say = vi.spyOn(RootStore.Get(ToastPlugin), 'success').mockReturnValue('')
  const archived = { ...noteWith(), archived: true }
  fakeProcedures({ 'note.get': () => archived, 'note.update': () => archived })
  await rewrite(noteWith())
  expect(say).toHaveBeenCalledWith(translations.t('saved-in-archive'))
})

test('a text that another device has brought back since the note was opened is not replaced unseen', async () => {
  let content = 'Beans'
  fakeProcedures({
    'note.get': () => ({ ...noteWith(), content }),
    'note.update': (sent: { content: string }) => {
      content = sent.content
      return { ...noteWith(), content }
    },
  })
  await rewrite(noteWith(), 'Beans and corn')
  const changedElsewhere = { ...noteWith(), content: 'Beans, corn' }
  await expect(rewrite(changedElsewhere, 'Beans, corn, tea')).rejects.toThrow()
  expect(content).toBe('Beans and corn')
})

test('if only the text is saved, the editor shows the photos that another device has added and removed', async () => {
  vi.spyOn(RootStore.Get(ToastPlugin), 'error').mockReturnValue()
  fakeProcedures({
    'note.get': () => noteWith('old'),
    'note.update': () => noteWith('photo'),
    'note.convert': () => Promise.reject(new Error('No')),
  })
  const showNote = vi.fn()
  const { result } = renderHook(() => useSaveNote(showNote), { wrapper: providersOf(new QueryClient()) })
  const note = toLegacyNote(noteWith('old'))
  const files = toEditorFiles(note.attachments, '').map((file) => ({ ...file, uploadPath: file.preview }))
  const request = { content: 'Corn', files, references: [], noteType: NoteType.NOTE }
  const saving = result.current({ note, draft: new EditDraft(note) }, request)
  await expect(saving).rejects.toThrow()
  expect(showNote).toHaveBeenCalled()
})
