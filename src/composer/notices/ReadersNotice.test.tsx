import { focusManager, QueryClient } from '@tanstack/react-query'
import { render, screen, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { buildOptimisticNote } from '../../transport/notes/optimisticNote.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { ReadersNotice } from './ReadersNotice.tsx'

test('an open editor says that others read the note for as long as it is shared', async () => {
  const note = { ...buildOptimisticNote({ content: 'Beans' }), id: 'a', isShare: true }
  let isShare = true
  fakeProcedures({ 'note.get': () => ({ ...note, isShare }) })
  render(<ReadersNotice note={toLegacyNote(note)} />, { wrapper: providersOf(new QueryClient()) })
  const notice = () => screen.queryByText(/./)
  expect(notice()).not.toBeNull()
  // Another device withdraws the link, and shares the note again.
  for (isShare of [false, true]) {
    focusManager.setFocused(false)
    focusManager.setFocused(true)
    await waitFor(() => expect(notice() !== null).toBe(isShare))
  }
})
