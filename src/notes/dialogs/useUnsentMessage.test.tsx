import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { noteDrafts } from '../../stores/unsent/noteDrafts.ts'
import { useUnsentMessage } from './useUnsentMessage.ts'

test('changes are only called kept if no other window has erased them by signing out', () => {
  const tell = vi.spyOn(RootStore.Get(ToastPlugin), 'success').mockReturnValue('')
  const note = toLegacyNote({
    id: 'beans',
    content: 'Sow the beans',
    createdAt: new Date(),
    updatedAt: new Date(),
  })
  const closeEditor = () => renderHook(() => useUnsentMessage(note)).unmount()
  noteDrafts.saveEditDraft(note.id, 'Sow the beans in May')
  closeEditor()
  expect(tell).toHaveBeenCalledTimes(1)
  localStorage.clear()
  closeEditor()
  expect(tell).toHaveBeenCalledTimes(1)
})
