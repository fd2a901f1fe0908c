import './relatedNotes.css'
import { useQuery } from '@tanstack/react-query'
import { when } from 'mobx'
import { withoutHiddenText } from '../../contracts/notes/hiddenText.ts'
import { type LegacyNote, toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { DialogStore, isDialogOpen } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useCloseDialog } from '../../stores/useCloseDialog.ts'
import { userSettings } from '../../stores/user/userSettings.ts'
import { translations } from '../../texts/translations.ts'
import { useApi } from '../../transport/api.tsx'
import { apiClient } from '../../transport/apiClient.ts'
import { navigate } from '../../transport/navigate.ts'
import { useLeaveWithPage } from '../../ui/controls/back/useLeaveWithPage.ts'
import { QuenzoCard } from '../card/QuenzoCard.tsx'

/** How much of a note says what it is about. */
const queryLength = 600

/** Shows the notes that say something similar. */
export async function openRelatedNotes({ id, content }: LegacyNote) {
  const open = DialogStore.opener()
  const toasts = RootStore.Get(ToastPlugin)
  const loading = toasts.loading(translations.t('loading'))
  try {
    const text = withoutHiddenText(content).slice(0, queryLength)
    const query = { query: text, mode: 'ai', limit: 7 } as const
    const found = await apiClient.search.related.query(query)
    const { mode, items } = found
    if (mode !== 'embedding') {
      const label = translations.t('go-to-settings')
      const isOff = userSettings.value?.noteSemanticSearch === false
      toasts.errorAction(translations.t(isOff ? 'sem-off' : 'sem-need-key'), label, () =>
        navigate('/settings?tab=ai&aiTab=models'),
      )
    } else if (items.every((note) => note.id === id)) toasts.error(translations.t('no-related-notes-found'))
    else {
      void open({
        size: 'lg',
        title: translations.t('related-notes'),
        isDismissable: true,
        content: <RelatedNotes query={query} found={found} noteId={id} />,
      })
      await when(isDialogOpen)
    }
  } catch (error) {
    console.error('Failed to fetch related notes:', error)
    toasts.error(translations.t('operation-failed'))
  } finally {
    toasts.remove(loading)
  }
}

interface RelatedNotesProps {
  query: { query: string; mode: 'ai'; limit: number }
  found: Awaited<ReturnType<typeof apiClient.search.related.query>>
  /** The note that they are similar to. */
  noteId: string
}

function RelatedNotes({ query, found, noteId }: RelatedNotesProps) {
  // In the cache, so that a note which changes here, by a ticked task for example, is shown as it was saved.
  const { data } = useQuery(
    useApi().search.related.queryOptions(query, { initialData: found, enabled: false, gcTime: 0 }),
  )
  const others = data.items.filter((note) => note.id !== noteId)
  useLeaveWithPage(useCloseDialog())
  return (
    // The focus begins here, and not at the date of the first card.
    // biome-ignore lint/a11y/noNoninteractiveTabindex: people scroll it with the keyboard
    <section aria-label={translations.t('related-notes')} tabIndex={0} className="related-notes">
      {others.map((note) => (
        <QuenzoCard key={note.id} quenzoItem={toLegacyNote(note)} />
      ))}
    </section>
  )
}
