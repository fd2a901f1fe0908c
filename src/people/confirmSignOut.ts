import { noteDrafts } from '../stores/notes/noteDrafts.ts'
import { sentNotes } from '../stores/notes/sentNotes.ts'
import { translations } from '../texts/translations.ts'
import { whenOverlaysIdle } from '../ui/controls/back/OverlayBackManager.ts'
import { askToConfirm } from '../ui/overlays/dialogs/askToConfirm.tsx'

/** Asks before a sign-out that would erase unsent words, also those of other tabs. Resolves to false to stay. */
export async function confirmSignOut(): Promise<boolean> {
  if (!noteDrafts.hasUnsentText() && !sentNotes.isSending()) return true
  const { t } = translations
  const isConfirmed = await askToConfirm({
    title: t('unsent-words'),
    content: t('log-out-erases-words'),
    action: t('log-out-anyway'),
  })
  // The sign-out navigates.
  await whenOverlaysIdle()
  return isConfirmed
}
