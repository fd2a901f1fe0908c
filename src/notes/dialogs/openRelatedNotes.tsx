import './relatedNotes.css'
import { withoutHiddenText } from '../../contracts/notes/hiddenText.ts'
import { type LegacyNote, toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { navigate } from '../../transport/navigate.ts'
import { QuenzoCard } from '../card/QuenzoCard.tsx'

/** How much of a note says what it is about. */
const queryLength = 600

/** Shows the notes that say something similar. */
export async function openRelatedNotes({ id, content }: LegacyNote) {
  const toasts = RootStore.Get(ToastPlugin)
  const loading = toasts.loading(translations.t('loading'))
  try {
    const query = withoutHiddenText(content).slice(0, queryLength)
    const { mode, items } = await apiClient.search.related.query({ query, mode: 'ai', limit: 7 })
    const notes = items.filter((note) => note.id !== id).map((note) => toLegacyNote(note))
    if (mode !== 'embedding') {
      const label = translations.t('go-to-settings')
      toasts.errorAction(translations.t('sem-need-key'), label, () => navigate('/settings?tab=ai'))
    } else if (notes.length === 0) toasts.error(translations.t('no-related-notes-found'))
    else showNotes(notes)
  } catch (error) {
    console.error('Failed to fetch related notes:', error)
    toasts.error(translations.t('operation-failed'))
  } finally {
    toasts.remove(loading)
  }
}

const showNotes = (notes: readonly LegacyNote[]) =>
  DialogStore.show({
    size: 'lg',
    title: translations.t('related-notes'),
    isDismissable: true,
    content: (
      // The focus begins here, and not at the date of the first card.
      // biome-ignore lint/a11y/noNoninteractiveTabindex: people scroll it with the keyboard
      <section aria-label={translations.t('related-notes')} tabIndex={0} className="related-notes">
        {notes.map((note) => (
          <QuenzoCard key={note.id} quenzoItem={note} />
        ))}
      </section>
    ),
  })
