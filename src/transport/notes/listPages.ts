import type { Note, NoteListPage } from '../../contracts/notes/note.ts'
import { itemsNotIn } from '../longLists.ts'
import { matchesQuery, type NoteListQuery, noteComparator } from './noteListQuery.ts'

export interface ListPage extends NoteListPage {
  /**
   * On the last page: saved notes that belong on a later one. The cursor is older than their change, so the pages
   * behind it may lack them.
   */
  toCome?: Note[]
}

/** Updates a saved note in the pages of a list: it moves to its place, or leaves if the query no longer matches. */
export function withNote(pages: ListPage[], note: Note, query: NoteListQuery): ListPage[] {
  if (!matchesQuery(note, query)) return withoutNote(pages, note.id)
  const compare = noteComparator(query)
  const keepsPlace = (old: Note) => old.id === note.id && compare(old, note) === 0
  const index = pages.findIndex(({ items }) => items.some(keepsPlace))
  if (index < 0) return insertNote(withoutNote(pages, note.id), note, query)
  return updatePage(pages, index, ({ items }) => ({
    items: items.map((old) => (keepsPlace(old) ? note : old)),
  }))
}

export function withoutNote(pages: ListPage[], id: string): ListPage[] {
  const others = (notes: Note[]) => notes.filter((note) => note.id !== id)
  return pages.map((page) => ({
    ...page,
    items: others(page.items),
    toCome: page.toCome && others(page.toCome),
  }))
}

/** Appends a page: without the notes that have moved up since, and with those that were waiting in `toCome`. */
export function withNextPage(pages: ListPage[], next: NoteListPage, query: NoteListQuery): ListPage[] {
  const items = itemsNotIn(pages, next.items)
  const missing = pages.at(-1)?.toCome?.filter(({ id }) => !items.some((note) => note.id === id)) ?? []
  return [...pages, ...missing.reduce((added, note) => insertNote(added, note, query), [{ ...next, items }])]
}

/** Inserts a note that the pages do not contain. */
function insertNote(pages: ListPage[], note: Note, query: NoteListQuery): ListPage[] {
  const compare = noteComparator(query)
  const isBehind = (other: Note) => compare(note, other) <= 0
  const index = pages.findIndex(({ items }) => items.some(isBehind))
  if (index >= 0) {
    return updatePage(pages, index, ({ items }) => ({
      items: items.toSpliced(items.findIndex(isBehind), 0, note),
    }))
  }
  return updatePage(pages, pages.length - 1, ({ items, nextCursor, toCome = [] }) =>
    nextCursor ? { toCome: [...toCome, note] } : { items: [...items, note] },
  )
}

const updatePage = (pages: ListPage[], index: number, update: (page: ListPage) => Partial<ListPage>) =>
  pages.map((page, at) => (at === index ? { ...page, ...update(page) } : page))
