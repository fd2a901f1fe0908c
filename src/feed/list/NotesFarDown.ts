import { type InfiniteData, useQuery, useQueryClient } from '@tanstack/react-query'
import type { NoteListPage } from '../../contracts/notes/note.ts'
import { useApi, useApiClient } from '../../transport/api.tsx'
import { unlessGone } from '../../transport/isNotFound.ts'
import { itemsLoadedOnce } from '../../transport/longLists.ts'
import { forgetNotes, showSavedNotes } from '../../transport/notes/cachedNoteLists.ts'
import { type NoteListQuery, withListDefaults } from '../../transport/notes/noteListQuery.ts'
import { othersInterval } from '../../transport/notes/useNoteLists.ts'
import { optimisticChanges } from '../../transport/optimistic.ts'

/** Lists of up to a hundred notes have all of their cards mounted, also those far below the window. */
function isOnScreen(card: Element): boolean {
  const { top, bottom } = card.getBoundingClientRect()
  return bottom >= 0 && top <= window.innerHeight
}

const idsOnScreen = () =>
  new Set(
    [...document.querySelectorAll<HTMLElement>('[data-note-card-id]')]
      .filter(isOnScreen)
      .map((card) => card.dataset.noteCardId),
  )

/**
 * Asks for the notes on screen that lie behind the refetched pages of their list. Their readers would never see what others have
 * ticked there, and would go on writing in notes that are deleted. It draws nothing.
 */
export function NotesFarDown({ query }: { query: NoteListQuery }) {
  const service = useApiClient()
  const client = useQueryClient()
  const listKey = useApi().note.list.infiniteQueryKey(withListDefaults(query))
  const notesFarDown = () => itemsLoadedOnce(client.getQueryData<InfiniteData<NoteListPage>>(listKey))

  async function reload() {
    const shown = idsOnScreen()
    const ids = notesFarDown()
      .map(({ id }) => id)
      .filter((id) => shown.has(id))
    const answers = await Promise.all(ids.map((id) => service.note.get.query({ id }).catch(unlessGone)))
    // People may have changed some of them before the answer came.
    const versions = new Map(notesFarDown().map(({ id, version }) => [id, version]))
    const changed = answers
      .filter((note) => note !== null)
      .filter(({ id, version }) => version > (versions.get(id) ?? version))
    const deleted = ids.filter((_, index) => answers[index] === null)
    if (changed.length + deleted.length === 0) return null
    optimisticChanges(client).rebase(() => {
      showSavedNotes(client, changed)
      forgetNotes(client, deleted)
    })
    return null
  }
  useQuery({
    queryKey: ['notes-far-down'],
    queryFn: reload,
    initialData: null,
    refetchInterval: othersInterval,
    refetchOnWindowFocus: 'always',
    retry: false,
  })
  return null
}
