import { QueryClient } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import { RootStore } from '../RootStore.ts'
import { QuenzoStore } from './QuenzoStore.ts'
import { reloadAllNotes } from './reloadAllNotes.ts'

test('a long list keeps the notes that people select until they have done so', async () => {
  const client = new QueryClient()
  const key = [['note', 'list'], { type: 'infinite' }]
  const pages = ['a', 'b', 'c'].map((id) => ({ items: [{ id }], nextCursor: id }))
  client.setQueryData(key, { pages, pageParams: ['', 'a', 'b'] })
  const store = RootStore.Get(QuenzoStore)
  store.isMultiSelectMode = true
  await reloadAllNotes(client)
  expect(client.getQueryData(key)).toMatchObject({ pages })
  expect(client.getQueryState(key)?.isInvalidated).toBe(true)
  store.onMultiSelectRest()
  expect(client.getQueryData(key)).toMatchObject({ pages: pages.slice(0, 2) })
})
