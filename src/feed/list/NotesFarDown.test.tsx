import { act, render, renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import type { Note } from '../../contracts/notes/note.ts'
import { buildOptimisticNote } from '../../transport/notes/optimisticNote.ts'
import { othersInterval } from '../../transport/notes/useNoteLists.ts'
import { queryClient } from '../../transport/queryClient.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { NotesFarDown } from './NotesFarDown.ts'
import { useFeedNotes } from './useFeedNotes.ts'

afterEach(() => {
  vi.useRealTimers()
  document.body.replaceChildren()
})

test('cards far down in a list show what others have changed, and leave when others have deleted them', async () => {
  const names = ['first', 'second', 'list', 'thrown away', 'deleted', 'below the window', 'not mounted']
  const notes = new Map<string, Note>(
    names.map((id, index) => {
      const createdAt = new Date(2026, 0, 20 - index).toISOString()
      return [id, { ...buildOptimisticNote({ content: id }), id, createdAt, version: 1 }]
    }),
  )
  const change = (id: string, values: Partial<Note>) => {
    const note = notes.get(id)
    if (note) notes.set(id, { ...note, ...values, version: note.version + 1 })
  }
  const calls = fakeProcedures({
    'note.list': ({ cursor = '0' }: { cursor?: string }) => ({
      items: [notes.get(names[Number(cursor)] ?? '')],
      nextCursor: names[Number(cursor) + 1] && String(Number(cursor) + 1),
    }),
    'note.get': ({ id }: { id: string }) => {
      const note = notes.get(id)
      if (note) return note
      throw new Error('There is no such note.', { cause: 'NOT_FOUND' })
    },
  })
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const wrapper = providersOf(queryClient)
  const { result } = renderHook(() => useFeedNotes({}, 0, false), { wrapper })
  render(<NotesFarDown query={{}} />, { wrapper })
  const shown = () => result.current.notes?.map(({ content }) => content)
  for (const count of names.keys()) {
    await waitFor(() => expect(shown()).toHaveLength(count + 1))
    await act(() => result.current.fetchNextPage())
  }
  const mounted = names.slice(0, -1)
  document.body.innerHTML = mounted.map((id) => `<div data-note-card-id="${id}"></div>`).join('')
  const last = document.body.lastElementChild
  if (last) last.getBoundingClientRect = () => new DOMRect(0, 5000, 300, 100)
  change('list', { content: '- [x] Milk' })
  change('thrown away', { trashed: true })
  notes.delete('deleted')
  await act(() => vi.advanceTimersByTimeAsync(othersInterval))
  await waitFor(() =>
    expect(shown()).toEqual(['first', 'second', '- [x] Milk', 'below the window', 'not mounted']),
  )
  const asked = calls.flatMap(([name, input]) => (name === 'note.get' ? [input] : []))
  expect(asked).toEqual([{ id: 'list' }, { id: 'thrown away' }, { id: 'deleted' }])
})
