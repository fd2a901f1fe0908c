import { QueryClient } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { initTranslations } from '../../texts/translations.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { FullscreenEditor } from './FullscreenEditor.tsx'

const noteOf = (content: string) => ({ id: content, content, version: 1, createdAt: '', updatedAt: '' })

test('shows the note that it is given, not the one that was selected last', async () => {
  await initTranslations()
  fakeProcedures({ 'note.get': () => noteOf('Given') })
  RootStore.Get(QuenzoStore).curSelectedNote = toLegacyNote(noteOf('Selected'))
  await render(<FullscreenEditor quenzoItem={toLegacyNote(noteOf('Given'))} isOpen onClose={() => {}} />, {
    wrapper: providersOf(new QueryClient()),
  })
  await expect.element(page.getByText('Given')).toBeVisible()
  expect(page.getByText('Selected').query()).toBeNull()
})
