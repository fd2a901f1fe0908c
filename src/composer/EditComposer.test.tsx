import { render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { toLegacyNote } from '../contracts/notes/legacyNote.ts'
import { event } from '../transport/event.ts'
import { EditComposer } from './EditComposer.tsx'
import { NoteEditor } from './NoteEditor.tsx'
import { useSaveNote } from './useSaveNote.ts'

vi.mock('./NoteEditor.tsx', () => ({ NoteEditor: vi.fn() }))
vi.mock('./useCoverImage.ts')
vi.mock('./useSaveNote.ts')

test.each([
  ['ends once its note is saved', false],
  ['goes on if the editor of a note that is saved was closed meanwhile: it is for another one', true],
])('what the AI writes %s', async (_, isClosed) => {
  const saved = Promise.withResolvers<void>()
  vi.mocked(useSaveNote).mockReturnValue(() => saved.promise)
  const end = vi.fn()
  event.on('aiwrite:ended', end)
  const note = toLegacyNote({ id: '1', content: 'a', createdAt: '', updatedAt: '' })
  const { unmount } = render(<EditComposer note={note} />)
  const [props] = vi.mocked(NoteEditor).mock.lastCall ?? []
  const sending = props?.onSend?.({ content: 'b', files: [], references: [] })
  if (isClosed) unmount()
  saved.resolve()
  await sending
  event.off('aiwrite:ended', end)
  expect(end).toHaveBeenCalledTimes(isClosed ? 0 : 1)
})
