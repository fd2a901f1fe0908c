import type { InfiniteData, QueryClient, QueryKey } from '@tanstack/react-query'
import type { Note, NoteListPage } from '../../contracts/note.ts'

type CachedNoteList = NoteListPage | InfiniteData<NoteListPage>

function changePages(
  client: QueryClient,
  prefix: QueryKey,
  change: (pages: NoteListPage[]) => NoteListPage[],
) {
  client.setQueriesData<CachedNoteList>({ queryKey: prefix }, (list) => {
    if (!list) return undefined
    return 'pages' in list ? { ...list, pages: change(list.pages) } : change([list])[0]
  })
}

/** Changes the notes of every cached list, page by page. */
export const mapNoteLists = (client: QueryClient, prefix: QueryKey, change: (notes: Note[]) => Note[]) =>
  changePages(client, prefix, (pages) => pages.map((page) => ({ ...page, items: change(page.items) })))

/** Puts a note at the head of every cached list, whatever that list shows, until the lists load again. */
export const prependToNoteLists = (client: QueryClient, prefix: QueryKey, note: Note) =>
  changePages(client, prefix, ([first, ...others]) => [
    { ...first, items: [note, ...(first?.items ?? [])] },
    ...others,
  ])
