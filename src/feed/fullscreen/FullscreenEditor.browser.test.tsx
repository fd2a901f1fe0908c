import { QueryClient } from '@tanstack/react-query'
import { Link, MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { initTranslations } from '../../texts/translations.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { FullscreenEditor } from './FullscreenEditor.tsx'

const click = () => new MouseEvent('click', { bubbles: true, cancelable: true })

const noteOf = (content: string) => ({ id: content, content, version: 1, createdAt: '', updatedAt: '' })

test('shows the note that it is given, not the one that was selected last, until another page opens', async () => {
  await initTranslations()
  fakeProcedures({ 'note.get': () => noteOf('Given') })
  RootStore.Get(QuenzoStore).curSelectedNote = toLegacyNote(noteOf('Selected'))
  const onClose = vi.fn()
  await render(
    <MemoryRouter>
      <FullscreenEditor quenzoItem={toLegacyNote(noteOf('Given'))} isOpen onClose={onClose} />
      <Link to="/settings">Settings</Link>
      <Link to="/all">#garden</Link>
    </MemoryRouter>,
    { wrapper: providersOf(new QueryClient()) },
  )
  await expect.element(page.getByText('Given')).toBeVisible()
  expect(page.getByText('Selected').query()).toBeNull()

  const follow = (link: string) =>
    page.getByRole('link', { name: link, includeHidden: true }).element().dispatchEvent(click())
  follow('Settings')
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(onClose, 'the settings open above it').not.toHaveBeenCalled()
  follow('#garden')
  // It would lie below.
  await expect.poll(() => onClose.mock.calls.length).toBe(1)
})
