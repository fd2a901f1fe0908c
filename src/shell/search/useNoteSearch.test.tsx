import { QueryClient } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { buildOptimisticNote } from '../../transport/notes/optimisticNote.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { useHitActions, useNoteSearch } from './useNoteSearch.ts'

const note = (id: string, trashed = false) => ({ ...buildOptimisticNote({ content: id }), id, trashed })

test('deleted hits leave the list and come back by themselves, also after a search in the assistant', async () => {
  fakeProcedures({
    'search.notes': () => ({ items: [note('a'), note('b')] }),
    'note.trash': ({ id }: { id: string }) => note(id, true),
    'note.update': ({ id }: { id: string }) => note(id),
  })
  const toast = vi.spyOn(RootStore.Get(ToastPlugin), 'success').mockReturnValue('')
  const client = new QueryClient()
  const inAssistant = [['search', 'notes'], { input: { query: 'bean' }, type: 'infinite' }]
  client.setQueryData(inAssistant, { pages: [{ items: [note('a')] }], pageParams: [] })
  const { result } = renderHook(() => ({ found: useNoteSearch('bean').data, ...useHitActions() }), {
    wrapper: providersOf(client),
  })
  const shows = (ids: string[]) =>
    waitFor(() => expect(result.current.found?.items.map(({ id }) => id)).toEqual(ids))
  await shows(['a', 'b'])

  await result.current.trash(note('a'))
  await shows(['b'])
  await result.current.trash(note('b'))
  await shows([])
  toast.mock.calls[0]?.[1]?.()
  await shows(['a'])
})
