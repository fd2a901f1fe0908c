import type { InfiniteData, QueryClient } from '@tanstack/react-query'
import type { Note } from '../../contracts/notes/note.ts'
import { emitTagsRefresh } from '../event.ts'
import { mergePages } from '../longLists.ts'
import { queryClient } from '../queryClient.ts'
import { type ListPage, withNextPage } from './listPages.ts'
import { type NoteListQuery, noteComparator } from './noteListQuery.ts'

type NotePages = InfiniteData<ListPage>

export const isNotePages = (data: unknown): data is NotePages =>
  typeof data === 'object' && data !== null && 'pages' in data

/**
 * Every change of notes ends with this: all that shows notes or counts them loads again. Resolves when the mounted lists have
 * loaded.
 */
export function invalidateNotes(client: QueryClient = queryClient): Promise<void> {
  const loaded = client.invalidateQueries({ queryKey: [['note', 'list']] })
  void client.invalidateQueries({ queryKey: [['tag', 'tree']] })
  emitTagsRefresh()
  return loaded
}

export const mergeNotePages = (before: NotePages, now: NotePages, query: NoteListQuery): NotePages =>
  mergePages<Note, ListPage>(before, now, {
    compare: noteComparator(query),
    append: (pages, next) => withNextPage(pages, next, query),
  })
