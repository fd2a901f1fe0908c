import { QueryClient } from '@tanstack/react-query'
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { ShareDialog } from './ShareDialog.tsx'

afterEach(cleanup)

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

test('a note that was published meanwhile gets no password, which would hide the post', async () => {
  const note = {
    id: 'a',
    createdAt: new Date(),
    updatedAt: new Date(),
    shareEncryptedUrl: 't',
    isShare: true,
  }
  fakeProcedures({ 'note.get': () => note })
  render(<ShareDialog note={toLegacyNote(note)} />, { wrapper: providersOf(new QueryClient()) })
  fireEvent.click(await screen.findByRole('switch', { name: /access-password/ }))

  const post = { ...note, showOnProfile: true, publishedAt: new Date() }
  const calls = fakeProcedures({ 'note.get': () => post, 'note.shareNote': () => post })
  fireEvent.click(screen.getByRole('button', { name: 'save-changes' }))
  await screen.findByText('published-share-controls-disabled')
  expect(screen.queryByRole('textbox', { name: 'set-access-password' })).toBeNull()
  expect(calls.map(([procedure]) => procedure)).toEqual(['note.get'])
})
