import { keepPreviousData, useQuery, useQueryClient } from '@tanstack/react-query'
import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { Note, NoteKind, NoteListPage } from '../../contracts/notes/note.ts'
import { changeAndShow } from '../../notes/commands/changeAndShow.ts'
import { trashNotes } from '../../notes/commands/noteEdits.ts'
import { useApi } from '../../transport/api.tsx'
import { errorCode } from '../../transport/errorCode.ts'
import { useNoteMutations } from '../../transport/notes/noteMutations.ts'

interface NoteSearchOptions {
  enabled?: boolean
  mode?: 'lexical' | 'ai'
  type?: NoteKind
  limit?: number
}

export function useNoteSearch(
  text: string,
  { enabled = true, mode = 'lexical', type, limit }: NoteSearchOptions = {},
) {
  const query = text.trim()
  return useQuery(
    useApi().search.notes.queryOptions(
      { query, mode, type, limit },
      {
        enabled: enabled && query !== '',
        placeholderData: keepPreviousData,
        select: withoutDeleted,
        // Notes change between two searches for the same words.
        staleTime: 0,
        // Each try by meaning costs money, and the service refuses the same search again.
        retry: (failures, error) => mode !== 'ai' && errorCode(error) !== 'BAD_REQUEST' && failures < 3,
      },
    ),
  )
}

/** They stay cached, and are in their place again if that is taken back. */
const withoutDeleted = (page: NoteListPage) => ({
  ...page,
  items: page.items.filter(({ trashed }) => !trashed),
})

/** Changes of notes that the results show without another search. */
export function useHitActions() {
  const { search } = useApi()
  const client = useQueryClient()
  const { update } = useNoteMutations()
  const showInHits = (changed: Note) =>
    client.setQueriesData<NoteListPage>(
      // The assistant has infinite queries of this procedure, whose data has another shape.
      search.notes.queryFilter(),
      (page) =>
        page && { ...page, items: page.items.map((note) => (note.id === changed.id ? changed : note)) },
    )

  return {
    async togglePin({ id, version, isTop }: Note) {
      showInHits(await update.mutateAsync({ id, baseVersion: version, isTop: !isTop }))
    },
    trash: (note: Note) =>
      trashNotes(
        [toLegacyNote(note)],
        changeAndShow(({ isRecycle }) => showInHits({ ...note, trashed: isRecycle })),
      ),
  }
}
