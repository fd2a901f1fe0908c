import type { QueryClient, QueryKey } from '@tanstack/react-query'
import type { Note, NoteListPage } from '../../contracts/note.ts'
import { isListed } from './isListed.ts'
import type { NoteListQuery } from './noteListQuery.ts'
import { changeNoteLists } from './noteLists.ts'

/** The pages of a list, with the note as the service has it now. One that is too old for them comes with a later page. */
export function withNote(pages: NoteListPage[], note: Note, query: NoteListQuery): NoteListPage[] {
  const changeAt = (index: number, change: (notes: Note[]) => Note[]) =>
    pages.map((page, at) => (at === index ? { ...page, items: change(page.items) } : page))
  const isSame = ({ id }: Note) => id === note.id
  const belongs = isListed(note, query)

  const place = pages.findIndex(({ items }) => items.some(isSame))
  if (place >= 0) {
    return changeAt(place, (notes) =>
      notes.flatMap((other) => (isSame(other) ? (belongs ? [note] : []) : [other])),
    )
  }
  if (!belongs) return pages

  const timeOf = (other: Note) => new Date(other[query.sortBy ?? 'createdAt']).getTime()
  const isBehind = (other: Note) => note.isTop || (!other.isTop && timeOf(other) <= timeOf(note))
  const next = pages.findIndex(({ items }) => items.some(isBehind))
  if (next >= 0) return changeAt(next, (notes) => notes.toSpliced(notes.findIndex(isBehind), 0, note))
  return pages.at(-1)?.nextCursor ? pages : changeAt(pages.length - 1, (notes) => [...notes, note])
}

const hasInput = (part: unknown): part is { input: NoteListQuery } =>
  typeof part === 'object' && part !== null && 'input' in part

const queryOf = ([, options]: QueryKey) => (hasInput(options) ? options.input : {})

/** Shows what the service made of a note wherever the note is cached, before the lists have loaded again. */
export function showSavedNote(client: QueryClient, note: Note) {
  const alone = { queryKey: [['note', 'get'], { input: { id: note.id } }] }
  client.setQueriesData<Note>(alone, (known) => known && note)
  changeNoteLists(client, [['note', 'list']], (pages, key) => withNote(pages, note, queryOf(key)))
}
