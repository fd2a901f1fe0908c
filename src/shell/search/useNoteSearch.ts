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
        // Notes change between two searches for the same words.
        staleTime: 0,
        // Each try by meaning costs money, and the service refuses the same search again.
        retry: (failures, error) => mode !== 'ai' && errorCode(error) !== 'BAD_REQUEST' && failures < 3,
      },
    ),
  )
}

/** Changes of notes that the results show without another search. */
export function useHitActions() {
  const { search } = useApi()
  const client = useQueryClient()
  const { update } = useNoteMutations()
  const showInHits = (change: (items: Note[]) => Note[]) =>
    client.setQueriesData<NoteListPage>(
      // The assistant has infinite queries of this procedure, whose data has another shape.
      search.notes.queryFilter(),
      (page) => page && { ...page, items: change(page.items) },
    )

  return {
    async togglePin({ id, version, isTop }: Note) {
      const saved = await update.mutateAsync({ id, baseVersion: version, isTop: !isTop })
      showInHits((items) => items.map((note) => (note.id === id ? saved : note)))
    },
    trash(note: Note) {
      const found = client.getQueriesData<NoteListPage>(search.notes.queryFilter())
      const show = changeAndShow(({ isRecycle }) => {
        if (isRecycle) showInHits((items) => items.filter(({ id }) => id !== note.id))
        else for (const [key, page] of found) client.setQueryData(key, page)
      })
      return trashNotes([toLegacyNote(note)], show)
    },
  }
}
