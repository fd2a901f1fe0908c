import { useQuery, useQueryClient } from '@tanstack/react-query'
import { endOfDay } from 'date-fns'
import type { Note } from '../../contracts/notes/note.ts'
import { timeZone } from '../../platform/timeZone.ts'
import { useApi } from '../../transport/api.tsx'

const randomSample = { limit: 30 }

/** On the next day, other notes are due. */
const restOfDay = ({ state: { dataUpdatedAt } }: { state: { dataUpdatedAt: number } }) =>
  endOfDay(dataUpdatedAt).getTime() - dataUpdatedAt

/** The notes to review: those due today, or a random sample. Notes that are done leave the list. */
export function useReviewNotes(isRandom: boolean) {
  const { review } = useApi()
  const client = useQueryClient()
  const today = { tzOffsetMinutes: 0 - new Date().getTimezoneOffset(), timeZone: timeZone() }
  // Loaded anew on each visit, but never while people go through the cards.
  const options = { staleTime: Number.POSITIVE_INFINITY, gcTime: 0 }
  const daily = useQuery(
    review.daily.queryOptions(today, { ...options, staleTime: restOfDay, refetchOnWindowFocus: true }),
  )
  const random = useQuery(review.random.queryOptions(randomSample, { ...options, enabled: isRandom }))
  const dailyKey = review.daily.queryKey(today)
  const randomKey = review.random.queryKey(randomSample)

  return {
    ...(isRandom ? random : daily),
    /** Loads one of the lists anew. */
    reset: (isRandomList: boolean) =>
      void client.resetQueries({ queryKey: isRandomList ? randomKey : dailyKey }),
    /** Removes a note from both lists. Returns its place in the shown one. */
    remove(id: string): number {
      const shown = client.getQueryData<Note[]>(isRandom ? randomKey : dailyKey) ?? []
      for (const queryKey of [dailyKey, randomKey]) {
        const notes = client.getQueryData<Note[]>(queryKey)
        const left = notes?.filter((note) => note.id !== id)
        if (left?.length === notes?.length) continue
        // As old as before: a card that is done after midnight would make it the list of the new day.
        const updatedAt = client.getQueryState(queryKey)?.dataUpdatedAt
        client.setQueryData(queryKey, left, { updatedAt })
        // The service answers a part of a long list.
        if (left?.length === 0) void client.resetQueries({ queryKey })
      }
      return shown.findIndex((note) => note.id === id)
    },
  }
}
