import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { whenNobodyWrites } from '../../platform/isWriting.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { joinSentences } from '../../texts/joinSentences.ts'
import { translations } from '../../texts/translations.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { navigate } from '../../transport/navigate.ts'
import { changeNote } from '../../transport/notes/noteChanges.ts'
import { publishNote } from '../../transport/notes/noteMutations.ts'
import { withReason } from '../../transport/withReason.ts'
import { showTipsDialog } from '../../ui/overlays/dialogs/tipsDialog.tsx'
import { hasUnsentWords } from '../card/unsentWords.ts'

/** Puts a note on its owner's blog, or takes it off. */
export function toggleProfilePublication(note = RootStore.Get(QuenzoStore).curSelectedNote) {
  if (!note) return
  const { t } = translations
  const isProtected = note.shareHasPassword || note.shareExpiryDate !== undefined
  const warnings = [
    hasUnsentWords(note) && t('share-unsent-changes'),
    isProtected && t('publish-protection-warning'),
  ].filter((text) => text !== false)
  if (note.showOnProfile) void publishNoteToProfile(note.id, false)
  else if (warnings.length > 0) confirmPublishToProfile(note.id, warnings.reduce(joinSentences), isProtected)
  else void publishNoteToProfile(note.id, true)
}

const confirmPublishToProfile = (id: string, content: string, confirmPublic: boolean) =>
  void showTipsDialog({
    size: 'sm',
    title: translations.t('publish-to-profile'),
    content,
    onConfirm: () => publishNoteToProfile(id, true, confirmPublic),
  })

async function publishNoteToProfile(id: string, published: boolean, confirmPublic = false) {
  const { t } = translations
  const notes = RootStore.Get(QuenzoStore)
  const toasts = RootStore.Get(ToastPlugin)
  try {
    const input = { id, published, confirmPublic: confirmPublic || undefined }
    const saved = await changeNote(publishNote, input, { quiet: true })
    // Another note may have been selected meanwhile.
    if (notes.curSelectedNote?.id === id) notes.curSelectedNote = toLegacyNote(saved)
    const removed = saved.isShare ? 'removed-link-stays' : 'removed-from-profile'
    toasts.success(t(published ? 'published-to-profile' : removed))
  } catch (error) {
    const code = errorCode(error)
    if (code === 'blog_profile_not_public') {
      toasts.errorAction(t('enable-profile-before-publishing'), t('open-profile-settings'), () =>
        navigate('/blog-settings'),
      )
    } else if (code === 'profile_publication_confirmation_required' && !confirmPublic) {
      await whenNobodyWrites()
      // On the blog, a note has neither password nor end.
      confirmPublishToProfile(id, t('publish-protection-warning'), true)
    } else {
      toasts.error(withReason(t('operation-failed'), error))
    }
  }
}
