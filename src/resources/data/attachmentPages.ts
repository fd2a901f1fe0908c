import type { InfiniteData } from '@tanstack/react-query'
import type { Attachment, AttachmentListPage } from '../../contracts/files/resource.ts'

type Pages = InfiniteData<AttachmentListPage>

/** Merges new data into an infinite list: after a further page, a change in place, or a refetch of its first pages. */
export function mergeAttachmentPages(before: Pages, now: Pages): Pages {
  if (now.pages.length > before.pages.length) return withoutRepeated(now)
  return before.pages[0] === now.pages[0] ? now : withSameFiles(before, withRest(before, now))
}

/** The last page may repeat files that were moved or restored, and stood at the top of the list since. */
function withoutRepeated({ pages, pageParams }: Pages): Pages {
  const last = pages.at(-1)
  const others = pages.slice(0, -1)
  if (!last || others.length === 0) return { pages, pageParams }
  const known = new Set(others.flatMap(({ items }) => items.map(({ id }) => id)))
  return { pages: [...others, { ...last, items: last.items.filter(({ id }) => !known.has(id)) }], pageParams }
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
const newestFirst = (a: Attachment, b: Attachment) =>
  timeOf(b) - timeOf(a) || Number(a.id < b.id) - Number(a.id > b.id)

const timeOf = ({ createdAt }: Attachment) => new Date(createdAt).getTime()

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
