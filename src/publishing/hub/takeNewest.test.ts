import { expect, test } from 'vitest'
import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { newSource, takeNewest } from './takeNewest.ts'

/** Pages of notes, which are named by their day. */
const sites: Record<string, number[][]> = {
  quick: [[30, 29], [28, 3], []],
  slow: [[29.5, 2], []],
  empty: [[]],
}

async function readPage(origin: string, page: number) {
  const days = sites[origin]?.[page - 1]
  if (!days) throw new Error(`${origin} is gone`)
  return days.map((day) => {
    const time = new Date(day * 86_400_000)
    return toLegacyNote({ id: String(day), createdAt: time, updatedAt: time })
  })
}

test('notes of several sites come newest first, over all pages', async () => {
  const days = []
  const failed = new Set()
  let rest: Parameters<typeof takeNewest>[0] | undefined = ['quick', 'gone', 'slow', 'empty'].map(newSource)
  while (rest) {
    const taken = await takeNewest(rest, 2, readPage)
    days.push(taken.notes.map(({ id }) => id))
    rest = taken.rest
    for (const origin of taken.failed) failed.add(origin)
  }
  expect(days.flat()).toEqual(['30', '29.5', '29', '28', '3', '2'])
  expect([...failed]).toEqual(['gone'])
})

test('a site that is gone says so when it is the only one', async () => {
  await expect(takeNewest([newSource('gone')], 2, readPage)).rejects.toThrow('gone is gone')
  expect(await takeNewest([newSource('empty')], 2, readPage)).toEqual({
    notes: [],
    rest: undefined,
    failed: [],
  })
})
