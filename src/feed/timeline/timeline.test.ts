import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type LegacyNote, toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { groupLabel, groupNotes, memoizeGroups, reachedGroups } from './groupNotes.ts'
import { isMonthStart, tickWidth } from './TimelineNavigator.tsx'

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 2, 10, 15) })
})
afterEach(() => vi.useRealTimers())

const note = (id: string, time: Date, isTop = false): LegacyNote =>
  toLegacyNote({ id, createdAt: time, updatedAt: time.toJSON() ?? '', isTop })

const notes = [
  note('pinned', new Date(2024, 2, 7, 8), true),
  note('late', new Date(2024, 2, 10, 23, 59)),
  note('early', new Date(2024, 2, 10, 0, 0)),
  note('before', new Date(2024, 2, 9, 12)),
  note('noon', new Date(2024, 2, 7, 12)),
]

test.each([
  [
    'day',
    'createdAt',
    0,
    { '2024-03-10': 'late early', '2024-03-09': 'before', '2024-03-07': 'pinned noon' },
  ],
  ['week', 'updatedAt', 0, { '2024-03-10': 'late early', '2024-03-03': 'pinned before noon' }],
  ['week', 'updatedAt', 1, { '2024-03-04': 'pinned late early before noon' }],
] as const)('groups by %s', (grouping, sortField, weekStartsOn, groups) => {
  const found = groupNotes(notes, { grouping, sortField, weekStartsOn })
  expect(found.map(({ key, notes }) => [key, notes.map(({ id }) => id).join(' ')])).toEqual(
    Object.entries(groups),
  )
})

test('notes that load page by page or change are grouped as if they had loaded at once', () => {
  const options = { grouping: 'day', sortField: 'createdAt' } as const
  const groupsOf = memoizeGroups(options, String)
  for (const listed of [notes.slice(0, 2), notes.slice(0, 4), notes, notes, notes.slice(1), []]) {
    expect(groupsOf(listed).map(({ key, notes }) => ({ key, notes }))).toEqual(groupNotes(listed, options))
  }
})

test('a timeline holds any year, and notes without a valid time', () => {
  const years = [10_000, 24, 2024, 99_999]
  const dated = years.map((year) => note(String(year), new Date(new Date(2024, 2, 1, 12).setFullYear(year))))
  const found = groupNotes([...dated, note('none', new Date(Number.NaN))], {
    grouping: 'day',
    sortField: 'createdAt',
  })
  expect(found.map(({ key, notes }) => [key, notes.map(({ id }) => id).join(' ')])).toEqual([
    ['99999-03-01', '99999 none'],
    ['10000-03-01', '10000'],
    ['2024-03-01', '2024'],
    ['0024-03-01', '24'],
  ])
})

test.each([
  ['10000-03-01', 'day', 'Wednesday, March 1, 10000'],
  ['2024-03-10', 'day', 'today'],
  ['2024-03-09', 'day', 'yesterday'],
  ['2024-03-07', 'day', 'Thursday, March 7, 2024'],
  ['2024-03-04', 'week', 'March 4, 2024 – March 10'],
] as const)('%s is the %s "%s"', (key, grouping, label) => {
  expect(groupLabel(key, grouping, (text) => text)).toBe(label)
})

test('an old pinned note waits until the pages have reached its day', () => {
  const old = note('old', new Date(2024, 0, 1), true)
  const daysOf = (listed: LegacyNote[]) =>
    reachedGroups(groupNotes(listed, { grouping: 'day', sortField: 'createdAt' })).map(({ key }) => key)
  expect(daysOf([old])).toEqual([])
  expect(daysOf([old, ...notes])).toEqual(['2024-03-10', '2024-03-09', '2024-03-07'])
  expect(daysOf([old, ...notes, note('older', new Date(2023, 11, 1))])).toContain('2024-01-01')
})

test('at midnight today becomes yesterday', () => {
  const groupsOf = memoizeGroups({ grouping: 'day', sortField: 'createdAt' }, (key) =>
    groupLabel(key, 'day', String),
  )
  const [group] = groupsOf([toLegacyNote({ id: 'a', createdAt: new Date(), updatedAt: new Date() })])
  expect(group?.label).toBe('today')
  vi.setSystemTime(new Date(2024, 2, 11))
  expect(group?.label).toBe('yesterday')
})

test('the first group of each month is marked', () => {
  const keys = ['10000-04-01', '10000-03-10', '2024-03-10', '2024-03-04', '2024-02-26', '2023-02-20']
  expect(keys.map((key, index) => isMonthStart(key, keys[index - 1]))).toEqual([
    true,
    true,
    true,
    false,
    true,
    true,
  ])
})

test('ticks grow towards the hovered one', () => {
  const widths = [0, 1, 2, 3, 4, 5, 6].map((index) => tickWidth(index, 3, index === 6))
  expect(widths).toEqual([10, 16, 23, 30, 23, 16, 16])
  expect(tickWidth(0, undefined, false)).toBe(10)
})
