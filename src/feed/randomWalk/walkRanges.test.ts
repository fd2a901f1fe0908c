import { expect, test } from 'vitest'
import { buildOptimisticNote } from '../../transport/notes/optimisticNote.ts'
import { pickAutoRange, shuffleNotes, walkRangeWindow } from './walkRanges.ts'

const now = new Date(2026, 2, 31, 9, 30)
const written = (content: string, createdAt: Date, trashed = false) => ({
  ...buildOptimisticNote({ content }),
  createdAt,
  trashed,
})
const at = (month: number, day: number, hour = 0) => new Date(2026, month - 1, day, hour)

test.each([
  ['today', [written('now', at(3, 31)), written('before', at(3, 30, 23))], ['now']],
  ['week', [written('trashed', at(3, 31), true), written('six days', at(3, 25))], ['six days']],
  ['month', [written('30 days', at(3, 1)), written('31 days', new Date(2026, 1, 28, 23))], ['30 days']],
  ['all', [written('oldest', at(1, 1)), written('newest', at(2, 2))], ['newest']],
  ['all', [], []],
])('the review finds notes of %s', (range, notes, found) => {
  const picked = pickAutoRange(notes, now)
  expect([picked.range, picked.notes.map(({ content }) => content)]).toEqual([range, found])
})

test('each range has its window in local time', () => {
  expect(walkRangeWindow('auto', now)).toBeUndefined()
  expect(walkRangeWindow('week', now)).toEqual({ createdFrom: at(3, 25), createdTo: now })
  expect(walkRangeWindow('month', now)?.createdFrom).toEqual(new Date(2026, 1, 28, 9, 30))
  expect(walkRangeWindow('reunion', now)).toEqual({
    createdFrom: new Date(2025, 2, 31),
    createdTo: new Date(2025, 2, 31, 23, 59, 59, 999),
  })
})

test('shuffling loses no note and leaves the list as it is', () => {
  const notes = Array.from({ length: 50 }, (_, index) => index)
  const shuffled = shuffleNotes(notes)
  expect(shuffled).not.toEqual(notes)
  expect(shuffled.sort((a, b) => a - b)).toEqual(notes)
})
