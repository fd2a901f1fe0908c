import { expect, test } from 'vitest'
import type { Note } from '../../contracts/notes/note.ts'
import { firstPages } from '../longLists.ts'
import { withNote } from './listPages.ts'
import type { NoteListQuery } from './noteListQuery.ts'
import { mergeNotePages } from './noteListReload.ts'
import { buildOptimisticNote } from './optimisticNote.ts'

/** The id is the day of creation. */
const note = (day: number, values: Partial<Note> = {}): Note => ({
  ...buildOptimisticNote({ content: '' }),
  id: String(day),
  createdAt: new Date(2026, 0, day),
  updatedAt: new Date(2026, 0, day),
  ...values,
})

const idsOf = (pages: { items: Note[] }[]) => pages.map(({ items }) => items.map(({ id }) => id).join(' '))

test.each<{ name: string; saved: Note; query?: NoteListQuery; isLast?: boolean; list: string[] }>([
  { name: 'an edited note keeps its place', saved: note(8, { content: 'Other' }), list: ['9 8', '6 5'] },
  { name: 'a pinned one moves up', saved: note(6, { isTop: true }), list: ['6 9 8', '5'] },
  { name: 'one with an older date moves down', saved: { ...note(6), id: '9' }, list: ['8', '9 6 5'] },
  { name: 'a new one comes first', saved: note(10), list: ['10 9 8', '6 5'] },
  { name: 'a restored one is sorted in', saved: note(7), list: ['9 8', '7 6 5'] },
  { name: 'a restored pinned one comes first', saved: note(7, { isTop: true }), list: ['7 9 8', '6 5'] },
  { name: 'an older one waits for its page', saved: note(1), list: ['9 8', '6 5'] },
  { name: 'an older one ends the last page', saved: note(1), isLast: true, list: ['9 8', '6 5 1'] },
  { name: 'an archived one is removed', saved: note(6, { archived: true }), list: ['9 8', '5'] },
  {
    name: 'the archive gets an archived one',
    saved: note(7, { archived: true }),
    query: { archived: true },
    list: ['9 8', '7 6 5'],
  },
  {
    name: 'the archive contains no trashed one',
    saved: note(7, { archived: true, trashed: true }),
    query: { archived: true },
    list: ['9 8', '6 5'],
  },
  {
    name: 'a tag includes the notes of its children',
    saved: note(7, { tagPaths: ['a/b'] }),
    query: { tagPath: 'a' },
    list: ['9 8', '7 6 5'],
  },
  {
    name: 'a tag excludes those of tags with the same prefix',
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

test('a long list keeps its further pages when the first ones are refetched', () => {
  const before = list([note(9), note(8)], [note(7), note(6)], [note(5), note(4)], [note(3), note(2)])
  // Somebody wrote 10, removed 8, changed 7 and pinned 4.
  const now = list([note(4, { isTop: true }), note(10)], [note(9), note(7, { version: 2 })])
  const { pages } = mergeNotePages(before, now, {})
  expect(idsOf(pages)).toEqual(['4 10', '9 7', '6 5 3 2'])
  expect(pages.at(-1)?.nextCursor).toBe('after 3')
  expect(pages[1]?.items[0]).toBe(before.pages[0]?.items[0])
})

test('a list that has become short keeps no further pages', () => {
  const before = list([note(9)], [note(8)], [note(7)])
  const now = { pages: [{ items: [note(9)] }], pageParams: [undefined] }
  expect(idsOf(mergeNotePages(before, now, {}).pages)).toEqual(['9'])
})

test.each([
  { head: 'a pinned note', first: note(1, { isTop: true }) },
  { head: 'one just written here', first: note(20) },
])('$head does not hide a gap between new and old notes', ({ first }) => {
  const before = list([first, note(9)], [note(8), note(7)], [note(6), note(5)])
  // 10 to 12 are new as well.
  const now = list([first, note(15)], [note(14), note(13)])
  expect(mergeNotePages(before, now, {})).toEqual(now)
})

test.each([
  { name: 'an unpinned note that they lack', saved: note(2), next: [4, 3, 1], last: '3 2 1' },
  { name: 'one with an older date', saved: note(2), next: [4, 2, 1], last: '2 1' },
  { name: 'a pinned one that they still hold', saved: note(3, { isTop: true }), next: [4, 3, 1], last: '1' },
])('pages of an old cursor list $name exactly once', ({ saved, next, last }) => {
  type Pages = Parameters<typeof mergeNotePages>[0]
  const readOn = (before: Pages, days: number[]) => {
    const page = { items: days.map((day) => note(day)), nextCursor: 'more' }
    return mergeNotePages(before, { ...before, pages: [...before.pages, page] }, {})
  }
  const read = list([note(9), note(8)], [note(7), note(6)], [note(5)])
  const changed = { ...read, pages: withNote(read.pages, saved, {}) }
  const reloaded = mergeNotePages(changed, structuredClone(firstPages(changed)), {})
  const { pages } = readOn(readOn(reloaded, next.slice(0, 1)), next.slice(1))
  expect(idsOf(pages).slice(-2)).toEqual(['4', last])
})
