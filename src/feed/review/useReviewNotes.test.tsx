import { QueryClient } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { buildOptimisticNote } from '../../transport/notes/optimisticNote.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { useReviewNotes } from './useReviewNotes.ts'

test.each([
  { list: 'review.daily', isRandom: false },
  { list: 'review.random', isRandom: true },
])(
  '$list: more notes follow those that came at once, and nothing counts as the end before',
  async ({ list, isRandom }) => {
    const [first, second] = ['first', 'second'].map((id) => ({ ...buildOptimisticNote({ content: id }), id }))
    const answers = [[first], [second], []]
    const calls = fakeProcedures({ 'review.daily': () => [], [list]: () => answers.shift() })
    const shown: (number | undefined)[] = []
    const { result } = renderHook(
      () => {
        const review = useReviewNotes(isRandom)
        shown.push(review.data?.length)
        return review
      },
      { wrapper: providersOf(new QueryClient()) },
    )
    for (const id of ['first', 'second']) {
      await waitFor(() => expect(result.current.data).toMatchObject([{ id }]))
      expect(shown).not.toContain(0)
      act(() => void result.current.remove(id))
    }
    await waitFor(() => expect(result.current.data).toEqual([]))
    // The daily list was empty all along in a random review.
    expect(calls.filter(([name]) => name !== list)).toHaveLength(isRandom ? 1 : 0)
  },
)

test("who comes back to the open page on the next day gets that day's notes", async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 5, 1, 9) })
  const notes = ['a', 'b'].map((id) => ({ ...buildOptimisticNote({ content: id }), id }))
  const calls = fakeProcedures({ 'review.daily': () => notes })
  const { result } = renderHook(() => useReviewNotes(false), { wrapper: providersOf(new QueryClient()) })
  const comeBack = (time: Date) => {
    vi.setSystemTime(time)
    act(() => void document.dispatchEvent(new Event('visibilitychange', { bubbles: true })))
  }
  await waitFor(() => expect(result.current.data).toHaveLength(2))
  comeBack(new Date(2026, 5, 1, 23))
  vi.setSystemTime(new Date(2026, 5, 2, 0, 5))
  act(() => void result.current.remove('a'))
  comeBack(new Date(2026, 5, 2, 8))
  await waitFor(() => expect(calls).toHaveLength(2))
})
