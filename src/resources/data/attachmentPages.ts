import type { InfiniteData } from '@tanstack/react-query'
import type { Attachment, AttachmentListPage } from '../../contracts/resource.ts'

type Pages = InfiniteData<AttachmentListPage>

/** Merges new data into an infinite list: after a further page, a change in place, or a refetch of its first pages. */
export function mergeAttachmentPages(before: Pages, now: Pages): Pages {
  if (before.pages[0] === now.pages[0]) return withoutRepeated(before, now)
  return withSameFiles(before, withRest(before, now))
}

/** A further page may repeat files: those that were restored since, and stood at the head of the list. */
function withoutRepeated(before: Pages, now: Pages): Pages {
  const last = now.pages.at(-1)
  if (!last || now.pages.length <= before.pages.length) return now
  const known = new Set(filesOf({ ...now, pages: now.pages.slice(0, -1) }).map(({ id }) => id))
  const items = last.items.filter(({ id }) => !known.has(id))
  return { ...now, pages: [...now.pages.slice(0, -1), { ...last, items }] }
}

/**
 * Keeps the loaded files behind the refetched pages, if those end with a file of the old list. Otherwise there may be a
 * gap, and the list goes on with the service's next page.
 */
function withRest(before: Pages, now: Pages): Pages {
  const last = now.pages.at(-1)
  const end = last?.items.at(-1)
  if (now.pages.length >= before.pages.length || !last?.nextCursor || !end) return now
  const old = filesOf(before)
  if (!old.some(({ id }) => id === end.id)) return now
  const items = old.filter((file) => newestFirst(end, file) < 0).sort(newestFirst)
  return {
    pages: [...now.pages, { ...before.pages.at(-1), items }],
    pageParams: [...now.pageParams, last.nextCursor],
  }
}

/** The service's order. */
function newestFirst(a: Attachment, b: Attachment): number {
  const [timeA, timeB] = [a, b].map(({ createdAt }) => new Date(createdAt).getTime())
  return (timeB ?? 0) - (timeA ?? 0) || (a.id < b.id ? 1 : -1)
}

/** Unchanged files stay the same objects, so that their tiles do not re-render. */
function withSameFiles(before: Pages, now: Pages): Pages {
  const known = new Map(filesOf(before).map((file) => [file.id, file]))
  const same = (file: Attachment) => {
    const old = known.get(file.id)
    return old && old !== file && JSON.stringify(old) === JSON.stringify(file) ? old : file
  }
  return { ...now, pages: now.pages.map((page) => ({ ...page, items: page.items.map(same) })) }
}

const filesOf = ({ pages }: Pages) => pages.flatMap(({ items }) => items)
