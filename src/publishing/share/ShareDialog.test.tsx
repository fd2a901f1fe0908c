import { QueryClient } from '@tanstack/react-query'
import { fireEvent, render, screen } from '@testing-library/react'
import { test } from 'vitest'
import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { ShareDialog } from './ShareDialog.tsx'

test('a link that could not be loaded is not shown as it was on another day', async () => {
  const note = {
    id: 'a',
    createdAt: new Date(),
    updatedAt: new Date(),
    shareEncryptedUrl: 'token',
    isShare: true,
  }
  fakeProcedures({})
  render(<ShareDialog note={toLegacyNote(note)} />, { wrapper: providersOf(new QueryClient()) })
  const retry = await screen.findByRole('button', { name: 'retry' })
  fakeProcedures({ 'note.get': () => ({ ...note, sharePassword: '123456' }) })
  fireEvent.click(retry)
  await screen.findByDisplayValue('123456')
})

test('while a blog is off, the dialog does not say that everyone can read its posts', async () => {
  const post = {
    id: 'a',
    createdAt: new Date(),
    updatedAt: new Date(),
    showOnProfile: true,
    publishedAt: null,
  }
  fakeProcedures({ 'note.get': () => post, 'blog.settings': () => ({ enabled: false }) })
  render(<ShareDialog note={toLegacyNote(post)} />, { wrapper: providersOf(new QueryClient()) })
  await screen.findByText('published-while-blog-off')
})
