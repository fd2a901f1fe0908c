import type { QueryClient, QueryKey } from '@tanstack/react-query'
import type { Note } from '../../contracts/note.ts'
import { withNote, withoutNote } from './listPages.ts'
import type { NoteListQuery } from './noteListQuery.ts'
import { changeNoteLists } from './noteLists.ts'

const hasInput = (part: unknown): part is { input: NoteListQuery } =>
  typeof part === 'object' && part !== null && 'input' in part

const queryOf = ([, options]: QueryKey) => (hasInput(options) ? options.input : {})

const lists = [['note', 'list']]
const alone = (id: string) => ({ queryKey: [['note', 'get'], { input: { id } }] })

/** Shows what the service made of a note wherever the note is cached, before the lists have loaded again. */
export function showSavedNote(client: QueryClient, note: Note) {
  client.setQueriesData<Note>(alone(note.id), (known) => known && note)
  changeNoteLists(client, lists, (pages, key) => withNote(pages, note, queryOf(key)))
}

/** Takes a note that is deleted for good from wherever it is cached: far down in a list, no reload would find it gone. */
export function forgetNote(client: QueryClient, id: string) {
  changeNoteLists(client, lists, (pages) => withoutNote(pages, id))
  void client.resetQueries(alone(id))
}
