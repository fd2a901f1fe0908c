import { expect, test } from 'vitest'
import { nearGroups } from './nearCards.ts'
import { placeCards } from './placeCards.ts'
import { makeRoom, readerShift } from './readersPlace.ts'

/** Cards with their ids and heights. Those with a capital letter are measured, the others estimated. */
const cards = (heights: Record<string, number>) => ({
  items: Object.keys(heights).map((id) => ({ id })),
  sizes: Object.entries(heights).map(([id, height]) => ({
    width: 300,
    height,
    isMeasured: /[A-Z]/.test(id),
  })),
})

const place = (groups: ReturnType<typeof cards>[], columns = 2, lead = 0) =>
  placeCards(groups, { columns, gap: 10, lead })

test('cards are ordered row by row, each below the last one of its column', () => {
  const group = place([cards({ a: 100, b: 40, c: 50, d: 300, e: 20 })]).groupAt(0)
  expect(group?.items.map((_, index) => group.edgesOf(index).top)).toEqual([0, 0, 110, 50, 170])
  expect(group?.height).toBe(350)
})

test('groups are placed below each other, with room for their headings', () => {
  const { groupAt, height } = place([cards({ a: 100 }), cards({ b: 40, c: 60 })], 1, 56)
  expect(groupAt(0)).toMatchObject({ top: 56, height: 100 })
  expect(groupAt(1)).toMatchObject({ top: 212, height: 110 })
  expect(groupAt(1)?.edgesOf(1)).toEqual({ top: 262, bottom: 322 })
  expect(height).toBe(322)
})

test.each([
  { from: 0, to: 100, near: 'ab' },
  { from: 0, to: 111, near: 'abcd' },
  { from: 150, to: 200, near: 'cd' },
  { from: 215, to: 1000, near: 'de' },
  { from: 2000, to: 3000, near: '' },
  { from: Number.NEGATIVE_INFINITY, to: Number.POSITIVE_INFINITY, near: 'abcde' },
])('the view from $from to $to contains "$near"', ({ near, ...view }) => {
  const groups = nearGroups(place([cards({ a: 100, b: 100, c: 100, d: 300, e: 100 })]), view)
  expect(groups.flatMap((group) => group.near.map((index) => group.items[index]?.id))).toEqual([...near])
})

test('a card in use stays mounted out of view', () => {
  const placed = place([
    cards({ a: 100, b: 100, c: 100, d: 300, e: 100 }),
    cards({ f: 50 }),
    cards({ g: 50 }),
  ])
  expect(nearGroups(placed, { from: 0, to: 50 }, ['d', 'e', 'g'])).toMatchObject([
    { index: 0, near: [0, 1, 3, 4] },
    { index: 2, near: [0] },
  ])
})

test.each<{ change: string; now: Record<string, number>; shift: number }>([
  { change: 'grows above', now: { a: 150, b: 100, c: 100 }, shift: 50 },
  { change: 'grows below', now: { a: 100, b: 100, c: 300 }, shift: 0 },
  { change: 'is added above', now: { new: 40, a: 100, b: 100, c: 100 }, shift: 50 },
  { change: 'is removed above', now: { b: 100, c: 100 }, shift: -110 },
  { change: 'is the first visible one and gets pinned', now: { b: 100, a: 100, c: 100 }, shift: 0 },
  { change: 'is the first visible one and gets removed', now: { a: 100, c: 100 }, shift: -110 },
])('readerShift is $shift when a card $change', ({ now, shift }) => {
  const before = place([cards({ a: 100, b: 100, c: 100, d: 100 })], 1)
  expect(readerShift(before, place([cards({ ...now, d: 100 })], 1), 150)).toBe(shift)
})

test.each([
  { card: 'is above the reader', growth: 50, scrolled: 2000, heights: [150, 200, 200, 200, 200, 200] },
  {
    card: 'grows by more than one estimate can absorb',
    growth: 150,
    scrolled: 2000,
    heights: [100, 200, 200, 200, 150, 200],
  },
  {
    card: 'is smaller than estimated',
    growth: -80,
    scrolled: 2000,
    heights: [280, 200, 200, 200, 200, 200],
  },
  { card: 'is on screen', growth: 50, scrolled: 700, heights: [200, 200, 200, 200, 200, 200] },
])('a card that $card only changes estimated heights in its own column', ({ growth, scrolled, heights }) => {
  const group = cards({ a: 200, b: 200, C: 200, d: 200, e: 200, f: 200, G: 200 })
  const size = group.sizes[6]
  if (size) makeRoom(place([group]), size, growth, scrolled)
  expect(group.sizes.slice(0, 6).map(({ height }) => height)).toEqual(heights)
})

test('what the estimates of a column cannot absorb moves the other columns too', () => {
  const group = cards({ a: 120, b: 200, C: 200, D: 200 })
  const size = group.sizes[2]
  if (size) makeRoom(place([group]), size, 50, 2000)
  expect(group.sizes.slice(0, 2).map(({ height }) => height)).toEqual([100, 230])
})
