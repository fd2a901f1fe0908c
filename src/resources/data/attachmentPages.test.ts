import type { InfiniteData } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import type { AttachmentListPage } from '../../contracts/files/resource.ts'
import { mergeAttachmentPages } from './attachmentPages.ts'
import { file } from './testResources.tsx'

/** A file that was created on this day of the month. */
const of = (day: number) => file(`${day}`, { createdAt: new Date(2026, 0, day) })

/** Pages of two files each. */
function list(days: number[], hasMore = true): InfiniteData<AttachmentListPage> {
  const pages: AttachmentListPage[] = []
  for (let start = 0; start < days.length; start += 2) {
    pages.push({ items: days.slice(start, start + 2).map(of), nextCursor: `after ${days[start + 1]}` })
  }
  const last = pages.at(-1)
  if (!hasMore && last) delete last.nextCursor
  return { pages, pageParams: pages.map((_, page) => page) }
}

const days = ({ pages }: InfiniteData<AttachmentListPage>) =>
  pages.flatMap(({ items }) => items.map(({ id }) => Number(id)))

test.each([
  ['a new file', [9, 8, 7, 6, 5, 4], [10, 9, 8, 7], [10, 9, 8, 7, 6, 5, 4]],
  [
    'a restored file, which stood at the top until then',
    [5, 9, 8, 7, 6, 4],
    [9, 8, 7, 6],
    [9, 8, 7, 6, 5, 4],
  ],
  ['more new files than were refetched', [5, 4, 3, 2, 1], [10, 9, 8, 7], [10, 9, 8, 7]],
])('a refetch of the first pages shows %s', (_, before, refetched, expected) => {
  const shown = list(before)
  const merged = mergeAttachmentPages(shown, list(refetched))
  expect(days(merged)).toEqual(expected)
  const known = shown.pages.flatMap(({ items }) => items)
  for (const item of merged.pages.flatMap(({ items }) => items)) {
    expect(known.find(({ id }) => id === item.id) ?? item).toBe(item)
  }
})

test('a further page leaves out what stands further up', () => {
  const before = list([3, 9, 8])
  const next = { pages: [...before.pages, ...list([7, 3], false).pages], pageParams: [0, 1, 2] }
  expect(days(mergeAttachmentPages(before, next))).toEqual([3, 9, 8, 7])
})
