import type { InfiniteData, QueryClient, QueryKey } from '@tanstack/react-query'
import type { Note, NoteListPage } from '../../contracts/note.ts'

export type CachedNoteList = NoteListPage | InfiniteData<NoteListPage>

type PageChange = (pages: NoteListPage[], key: QueryKey) => NoteListPage[]

export function changeNoteLists(client: QueryClient, prefix: QueryKey, change: PageChange) {
  for (const { queryKey } of client.getQueryCache().findAll({ queryKey: prefix })) {
    client.setQueryData<CachedNoteList>(queryKey, (list) => {
      if (!list) return undefined
      return 'pages' in list ? { ...list, pages: change(list.pages, queryKey) } : change([list], queryKey)[0]
    })
  }
}

/** Changes the notes of every cached list, page by page. */
export const mapNoteLists = (client: QueryClient, prefix: QueryKey, change: (notes: Note[]) => Note[]) =>
  changeNoteLists(client, prefix, (pages) => pages.map((page) => ({ ...page, items: change(page.items) })))

/** Puts a note at the head of every cached list, whatever that list shows, until the lists load again. */
export const prependToNoteLists = (client: QueryClient, prefix: QueryKey, note: Note) =>
  changeNoteLists(client, prefix, ([first, ...others]) => [
    { ...first, items: [note, ...(first?.items ?? [])] },
    ...others,
  ])
