import { QueryClient } from '@tanstack/react-query'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { initTranslations } from '../../texts/translations.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { FullscreenEditor } from './FullscreenEditor.tsx'

const noteOf = (content: string) => ({ id: content, content, version: 1, createdAt: '', updatedAt: '' })

test('Escape closes an enlarged picture before its note', async () => {
  await initTranslations()
  const dot = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7'
  const content = `<img src="${dot}" width="200" />`
  fakeProcedures({ 'note.get': () => noteOf(content) })
  const onClose = vi.fn()
  await render(
    <MemoryRouter>
      <FullscreenEditor quenzoItem={toLegacyNote(noteOf(content))} isOpen onClose={onClose} />
    </MemoryRouter>,
    { wrapper: providersOf(new QueryClient()) },
  )
  await page.getByRole('button', { name: 'Preview' }).click()
  const preview = page.getByRole('button', { name: 'Zoom in' })
  await expect.element(preview).toBeVisible()
  await userEvent.keyboard('{Escape}')
  await expect.element(preview).not.toBeInTheDocument()
  expect(onClose).not.toHaveBeenCalled()
  await userEvent.keyboard('{Escape}')
  expect(onClose).toHaveBeenCalled()
})
