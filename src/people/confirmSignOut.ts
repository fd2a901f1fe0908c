import { wouldAskBeforeUnload } from '../platform/askBeforeUnload.ts'
import { commonDraftWindows } from '../stores/unsent/commonDrafts.ts'
import { noteDrafts } from '../stores/unsent/noteDrafts.ts'
import { sentNotes } from '../stores/unsent/sentNotes.ts'
import { waitingFiles } from '../stores/unsent/waitingFiles.ts'
import { translations } from '../texts/translations.ts'
import { whenOverlaysIdle } from '../ui/controls/back/OverlayBackManager.ts'
import { askToConfirm } from '../ui/overlays/dialogs/askToConfirm.tsx'

/** Asks before a sign-out that would erase unsent words or files, also those of other tabs. Resolves to false to stay. */
export async function confirmSignOut(): Promise<boolean> {
  const hasFiles = await waitingFiles.isAny()
  // Waiting files ask before the page is closed, too.
  const isSaving = !hasFiles && wouldAskBeforeUnload()
  const hasText =
    noteDrafts.hasUnsentText() || sentNotes.isSending() || commonDraftWindows().length > 0 || isSaving
  if (!hasText && !hasFiles) return true
  const { t } = translations
  const texts = [hasText && t('log-out-erases-words'), hasFiles && t('log-out-erases-files')]
  const isConfirmed = await askToConfirm({
    title: t(hasText ? 'unsent-words' : 'unsent-files'),
    content: texts.filter(Boolean).join(' '),
    action: t('log-out-anyway'),
  })
  // The sign-out navigates.
  await whenOverlaysIdle()
  return isConfirmed
}
