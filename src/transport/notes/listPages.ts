import type { Note, NoteListPage } from '../../contracts/note.ts'
import type { NoteListQuery } from './noteListQuery.ts'
import { noteOrder } from './noteOrder.ts'

export interface ListPage extends NoteListPage {
  /**
   * Of the last page: saved notes whose place lies behind it. Its cursor is older than their change, and the pages that
   * it leads to may lack them.
   */
  toCome?: Note[]
}

const changeAt = (pages: ListPage[], index: number, change: (page: ListPage) => Partial<ListPage>) =>
  pages.map((page, at) => (at === index ? { ...page, ...change(page) } : page))

export function withoutNote(pages: ListPage[], id: string): ListPage[] {
  const others = (notes: Note[]) => notes.filter((note) => note.id !== id)
  return pages.map((page) => ({
    ...page,
    items: others(page.items),
    toCome: page.toCome && others(page.toCome),
  }))
}

/** Puts a note that the pages do not hold at its place. */
function withPlaced(pages: ListPage[], note: Note, query: NoteListQuery): ListPage[] {
  const compare = noteOrder(query)
  const isBehind = (other: Note) => compare(note, other) <= 0
  const next = pages.findIndex(({ items }) => items.some(isBehind))
  if (next >= 0) {
    return changeAt(pages, next, ({ items }) => ({
      items: items.toSpliced(items.findIndex(isBehind), 0, note),
    }))
  }
  return changeAt(pages, pages.length - 1, ({ items, nextCursor, toCome = [] }) =>
    nextCursor ? { toCome: [...toCome, note] } : { items: [...items, note] },
  )
}

/** The pages of a list, with the note as the service has it now. */
export function withNote(pages: ListPage[], note: Note, query: NoteListQuery): ListPage[] {
  if (!isListed(note, query)) return withoutNote(pages, note.id)
  const compare = noteOrder(query)
  const staysAt = (old: Note) => old.id === note.id && compare(old, note) === 0
  const place = pages.findIndex(({ items }) => items.some(staysAt))
  if (place < 0) return withPlaced(withoutNote(pages, note.id), note, query)
  return changeAt(pages, place, ({ items }) => ({ items: items.map((old) => (staysAt(old) ? note : old)) }))
}

/** Adds the page that follows: without the notes that have moved up since, and with those that were waiting for it. */
export function withNextPage(pages: ListPage[], next: NoteListPage, query: NoteListQuery): ListPage[] {
  // Holds the few that come, not the thousands that are there: people are scrolling meanwhile.
  const isNew = new Map<string, boolean>()
  for (const { id } of next.items) isNew.set(id, true)
  for (const page of pages) for (const { id } of page.items) if (isNew.get(id)) isNew.set(id, false)
  const items = next.items.filter(({ id }) => isNew.get(id))
  const missing = pages.at(-1)?.toCome?.filter(({ id }) => !items.some((note) => note.id === id)) ?? []
  return [...pages, ...missing.reduce((added, note) => withPlaced(added, note, query), [{ ...next, items }])]
}

const liesIn = (tag: string) => (path: string) => path === tag || path.startsWith(`${tag}/`)

/** Whether the service would list the note for a query. */
function isListed(note: Note, query: NoteListQuery): boolean {
  const { type, isShare, tagPath, archived = false, trashed = false, createdFrom, createdTo } = query
  const created = new Date(note.createdAt)
  return (
    note.trashed === trashed &&
    (trashed || note.archived === archived) &&
    (!type || note.type === type) &&
    (isShare === undefined || note.isShare === isShare) &&
    (!tagPath || note.tagPaths.some(liesIn(tagPath))) &&
    (!createdFrom || created >= createdFrom) &&
    (!createdTo || created <= createdTo)
  )
}
