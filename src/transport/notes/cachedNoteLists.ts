import type { InfiniteData, QueryClient, QueryKey } from '@tanstack/react-query'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { Note, NoteListPage } from '../../contracts/notes/note.ts'
import { withNote, withoutNote } from './listPages.ts'
import type { NoteListQuery } from './noteListQuery.ts'

type CachedNoteList = NoteListPage | InfiniteData<NoteListPage>

const lists = [['note', 'list']]
const relatedNotes = { queryKey: [['search', 'related']] }
const hubNotes = { queryKey: ['hub-notes'] }
const singleNote = (id: string) => ({ queryKey: [['note', 'get'], { input: { id } }] })

/** Updates a note from the service's response wherever it is cached, before the lists are refetched. */
export const showSavedNote = (client: QueryClient, note: Note) => showSavedNotes(client, [note])

/** Together, since each update compares the whole list: for thousands of notes, that would take seconds. */
export function showSavedNotes(client: QueryClient, notes: Note[]) {
  for (const note of notes) client.setQueriesData<Note>(singleNote(note.id), (known) => known && note)
  updateNoteLists(client, lists, (pages, key) =>
    notes.reduce((updated, note) => withNote(updated, note, queryOf(key)), pages),
  )
  const saved = new Map(notes.map((note) => [note.id, note]))
  client.setQueriesData<{ items: Note[] }>(
    relatedNotes,
    (found) => found && { ...found, items: found.items.map((old) => saved.get(old.id) ?? old) },
  )
  const withText = (old: LegacyNote) => {
    const note = saved.get(old.id)
    return note ? { ...old, content: note.content } : old
  }
  client.setQueriesData<InfiniteData<{ notes: LegacyNote[] }>>(
    hubNotes,
    (list) =>
      list && { ...list, pages: list.pages.map((page) => ({ ...page, notes: page.notes.map(withText) })) },
  )
}

/** Removes deleted notes from the cache: far down in a list, no refetch would notice that they are gone. */
export function forgetNotes(client: QueryClient, ids: string[]) {
  updateNoteLists(client, lists, (pages) => ids.reduce(withoutNote, pages))
  for (const id of ids) void client.resetQueries(singleNote(id))
}

/** Changes the notes of every cached list, page by page. */
export const mapNoteLists = (client: QueryClient, prefix: QueryKey, change: (notes: Note[]) => Note[]) =>
  updateNoteLists(client, prefix, (pages) => pages.map((page) => ({ ...page, items: change(page.items) })))

/** Puts a note at the top of every cached list, whatever that list shows, until the lists are refetched. */
export const prependToNoteLists = (client: QueryClient, prefix: QueryKey, note: Note) =>
  updateNoteLists(client, prefix, (pages) => {
    // Sent again after a lost answer, it may be there already.
    const [first, ...others] = withoutNote(pages, note.id)
    return [{ ...first, items: [note, ...(first?.items ?? [])] }, ...others]
  })

type PagesUpdate = (pages: NoteListPage[], key: QueryKey) => NoteListPage[]

function updateNoteLists(client: QueryClient, prefix: QueryKey, update: PagesUpdate) {
  for (const { queryKey } of client.getQueryCache().findAll({ queryKey: prefix })) {
    client.setQueryData<CachedNoteList>(queryKey, (list) => {
      if (!list) return undefined
      return 'pages' in list ? { ...list, pages: update(list.pages, queryKey) } : update([list], queryKey)[0]
    })
  }
}

const queryOf = ([, options]: QueryKey) => (hasInput(options) ? options.input : {})

const hasInput = (part: unknown): part is { input: NoteListQuery } =>
  typeof part === 'object' && part !== null && 'input' in part
