import { expect, test } from 'vitest'
import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { buildOptimisticNote } from '../../transport/notes/optimisticNote.ts'
import { selectNote } from './noteMenu.ts'

test('the selected note can be selected again, as "Comment" in the menu of an article does', () => {
  const store = RootStore.Get(QuenzoStore)
  selectNote(toLegacyNote(buildOptimisticNote({ content: 'Text' })))
  const [selected] = [store.curSelectedNote]
  if (selected) selectNote(selected)
  expect(store.curSelectedNote?.content).toBe('Text')
})
