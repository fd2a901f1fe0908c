import { expect, test } from 'vitest'
import type { Note } from '../../contracts/note.ts'
import { buildOptimisticNote } from './buildOptimisticNote.ts'
import { withNote } from './listPages.ts'
import type { NoteListQuery } from './noteListQuery.ts'
import { firstPages, reloadedList } from './reloadedList.ts'

/** Named after the day on which it was written. */
const note = (day: number, values: Partial<Note> = {}): Note => ({
  ...buildOptimisticNote({ content: '' }),
  id: String(day),
  createdAt: new Date(2026, 0, day),
  updatedAt: new Date(2026, 0, day),
  ...values,
})

const idsOf = (pages: { items: Note[] }[]) => pages.map(({ items }) => items.map(({ id }) => id).join(' '))

test.each<{ name: string; saved: Note; query?: NoteListQuery; isLast?: boolean; list: string[] }>([
  { name: 'a changed note keeps its place', saved: note(8, { content: 'Other' }), list: ['9 8', '6 5'] },
  { name: 'pinned, it moves up', saved: note(6, { isTop: true }), list: ['6 9 8', '5'] },
  { name: 'with an older date, down', saved: { ...note(6), id: '9' }, list: ['8', '9 6 5'] },
  { name: 'a new one comes first', saved: note(10), list: ['10 9 8', '6 5'] },
  { name: 'one that comes back takes its place', saved: note(7), list: ['9 8', '7 6 5'] },
  { name: 'a pinned one stands above', saved: note(7, { isTop: true }), list: ['7 9 8', '6 5'] },
  { name: 'an older one comes with its page', saved: note(1), list: ['9 8', '6 5'] },
  { name: 'or ends the last page', saved: note(1), isLast: true, list: ['9 8', '6 5 1'] },
  { name: 'an archived one leaves', saved: note(6, { archived: true }), list: ['9 8', '5'] },
  {
    name: 'the archive gets it',
    saved: note(7, { archived: true }),
    query: { archived: true },
    list: ['9 8', '7 6 5'],
  },
  {
    name: 'the archive has none of the trash',
    saved: note(7, { archived: true, trashed: true }),
    query: { archived: true },
    list: ['9 8', '6 5'],
  },
  {
    name: 'a tag has the notes of those below',
    saved: note(7, { tagPaths: ['a/b'] }),
    query: { tagPath: 'a' },
    list: ['9 8', '7 6 5'],
  },
  {
    name: 'and no others',
    saved: note(6, { tagPaths: ['ab'] }),
    query: { tagPath: 'a' },
    list: ['9 8', '5'],
  },
])('$name', ({ saved, query = {}, isLast, list }) => {
  const pages = [
    { items: [note(9), note(8)] },
    { items: [note(6), note(5)], nextCursor: isLast ? undefined : 'more' },
  ]
  expect(idsOf(withNote(pages, saved, query))).toEqual(list)
})

const list = (...pages: Note[][]) => ({
  pages: pages.map((items, index) => ({ items, nextCursor: `after ${index}` })),
  pageParams: pages.map(() => undefined),
})

test('a long list that loads its first pages again keeps what was read behind them', () => {
  const before = list([note(9), note(8)], [note(7), note(6)], [note(5), note(4)], [note(3), note(2)])
  // Somebody wrote 10, removed 8, changed 7 and pinned 4.
  const now = list([note(4, { isTop: true }), note(10)], [note(9), note(7, { version: 2 })])
  const { pages } = reloadedList(before, now, {})
  expect(idsOf(pages)).toEqual(['4 10', '9 7', '6 5 3 2'])
  expect(pages.at(-1)?.nextCursor).toBe('after 3')
  expect(pages[1]?.items[0]).toBe(before.pages[0]?.items[0])
})

test('a list that is short by now keeps nothing', () => {
  const before = list([note(9)], [note(8)], [note(7)])
  const now = { pages: [{ items: [note(9)] }], pageParams: [undefined] }
  expect(idsOf(reloadedList(before, now, {}).pages)).toEqual(['9'])
})

test.each([
  { head: 'a pinned note', first: note(1, { isTop: true }) },
  { head: 'one just written here', first: note(20) },
])('$head does not join the old notes to more new ones than were loaded', ({ first }) => {
  const before = list([first, note(9)], [note(8), note(7)], [note(6), note(5)])
  // 10 to 12 are new as well.
  const now = list([first, note(15)], [note(14), note(13)])
  expect(reloadedList(before, now, {})).toEqual(now)
})

test.each([
  { name: 'an unpinned note that they lack', saved: note(2), next: [4, 3, 1], last: '3 2 1' },
  { name: 'one with an older date', saved: note(2), next: [4, 2, 1], last: '2 1' },
  { name: 'a pinned one that they still hold', saved: note(3, { isTop: true }), next: [4, 3, 1], last: '1' },
])('the pages of an old cursor leave $name in the list once', ({ saved, next, last }) => {
  type Pages = Parameters<typeof reloadedList>[0]
  const readOn = (before: Pages, days: number[]) => {
    const page = { items: days.map((day) => note(day)), nextCursor: 'more' }
    return reloadedList(before, { ...before, pages: [...before.pages, page] }, {})
  }
  const read = list([note(9), note(8)], [note(7), note(6)], [note(5)])
  const changed = { ...read, pages: withNote(read.pages, saved, {}) }
  const reloaded = reloadedList(changed, structuredClone(firstPages(changed)), {})
  const { pages } = readOn(readOn(reloaded, next.slice(0, 1)), next.slice(1))
  expect(idsOf(pages).slice(-2)).toEqual(['4', last])
})
