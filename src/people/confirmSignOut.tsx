import { plainExcerpt } from '../contracts/notes/noteExcerpt.ts'
import { wouldAskBeforeUnload } from '../platform/askBeforeUnload.ts'
import { deviceStorage, parseList } from '../platform/deviceStorage.ts'
import { isOpenElsewhere } from '../platform/windowLock.ts'
import { QuenzoStore } from '../stores/notes/QuenzoStore.ts'
import { RootStore } from '../stores/RootStore.ts'
import { commonDraftWindows } from '../stores/unsent/commonDrafts.ts'
import { noteDrafts } from '../stores/unsent/noteDrafts.ts'
import { sentNotes } from '../stores/unsent/sentNotes.ts'
import { waitingFiles } from '../stores/unsent/waitingFiles.ts'
import { joinSentences } from '../texts/joinSentences.ts'
import { translations } from '../texts/translations.ts'
import { navigate } from '../transport/navigate.ts'
import { owned } from '../transport/session/deviceOwner.ts'
import { whenOverlaysIdle } from '../ui/controls/back/OverlayBackManager.ts'
import { Button } from '../ui/controls/buttons/Button.tsx'
import { askToConfirm } from '../ui/overlays/dialogs/askToConfirm.tsx'
import { DialogStandaloneStore } from '../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import { changedPart } from './changedPart.ts'

/** The note says there that it has unsent text, and opens it. */
async function openNote(id: string) {
  DialogStandaloneStore.close()
  await whenOverlaysIdle()
  navigate(`/detail?id=${id}`)
}

/** Ticked notes and deleted ones wait for a connection with their whole text, too. */
const isWaiting = (key: 'unsavedTicks' | 'discardedNotes') =>
  parseList(deviceStorage.get(owned(key).storageKey())).length > 0

/**
 * Asks before a sign-out that would erase unsent words or files, also those of other tabs, or leave notes on the device.
 * Resolves to false to stay.
 */
export async function confirmSignOut(): Promise<boolean> {
  const hasFiles = await waitingFiles.isAny()
  // Waiting files ask before the page is closed, too.
  const isSaving = !hasFiles && wouldAskBeforeUnload()
  const hasText = noteDrafts.hasUnsentText() || commonDraftWindows().length > 0 || isSaving
  const hasNotes =
    sentNotes.isSending() ||
    RootStore.Get(QuenzoStore).offlineNotes.length > 0 ||
    isWaiting('unsavedTicks') ||
    isWaiting('discardedNotes')
  if (!hasText && !hasFiles && !hasNotes) return true
  const { t } = translations
  const texts = [
    hasText && t('log-out-erases-words'),
    hasFiles && t('log-out-erases-files'),
    hasNotes && t('log-out-keeps-notes'),
  ]
  const newTexts = [...noteDrafts.newTexts()]
  const drafts = noteDrafts.editContentStorage.list
  const labels = { code: t('code-snippet'), picture: t('picture') }
  const excerpt = (content: string, base = '') => (
    <bdi>{changedPart(plainExcerpt(content, labels), plainExcerpt(base, labels)) || t('untitled-quenz')}</bdi>
  )
  const isConfirmed = await askToConfirm({
    title: t(hasText || !hasFiles ? 'unsent-words' : 'unsent-files'),
    content: (
      <>
        <p>{texts.filter((text) => text !== false).reduce(joinSentences)}</p>
        <ul className="mt-3 flex flex-col items-start gap-1">
          {newTexts.map((content) => (
            <li key={content} className="px-3.5 py-1 text-sm">
              {excerpt(content)}
            </li>
          ))}
          {drafts.map(({ id, noteId = id, content, base, window }) => {
            const words = excerpt(content, base)
            return (
              <li key={id}>
                {/* Only the window in which they are being written shows them beside the note. */}
                {isOpenElsewhere(window) ? (
                  <p className="px-3.5 py-1 text-sm">{words}</p>
                ) : (
                  <Button
                    variant="ghost"
                    className="h-auto min-h-9 py-1 text-start text-wrap text-primary-text"
                    onClick={() => openNote(noteId)}
                  >
                    {words}
                  </Button>
                )}
              </li>
            )
          })}
        </ul>
      </>
    ),
    action: t('log-out-anyway'),
  })
  // The sign-out navigates.
  await whenOverlaysIdle()
  return isConfirmed
}
