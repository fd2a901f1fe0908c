import { queryClient } from '../queryClient.ts'
import type { CachedNoteList } from './noteLists.ts'

/** The ids of all notes in the cached lists that have exactly this text. */
export function notesWithText(text: string): string[] {
  const lists = queryClient.getQueriesData<CachedNoteList>({ queryKey: [['note', 'list']] })
  const pages = lists.flatMap(([, list]) => (list && 'pages' in list ? list.pages : (list ?? [])))
  return pages.flatMap(({ items }) => items.filter(({ content }) => content === text).map(({ id }) => id))
}
