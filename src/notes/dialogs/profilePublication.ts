import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { whenNobodyWrites } from '../../platform/isWriting.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { changeNote } from '../../transport/notes/noteChanges.ts'
import { publishNote } from '../../transport/notes/noteMutations.ts'
import { showTipsDialog } from '../../ui/overlays/dialogs/tipsDialog.tsx'

/** Puts a note on its owner's blog, or takes it off. */
export function toggleProfilePublication(note = RootStore.Get(QuenzoStore).curSelectedNote) {
  if (!note) return
  const isProtected = note.shareHasPassword || note.shareExpiryDate
  if (note.showOnProfile) void publishNoteToProfile(note.id, false)
  else if (isProtected) confirmPublishToProfile(note.id)
  else void publishNoteToProfile(note.id, true)
}

/** On the blog, a note has neither password nor end. */
const confirmPublishToProfile = (id: string) =>
  void showTipsDialog({
    size: 'sm',
    title: translations.t('publish-to-profile'),
    content: translations.t('publish-protection-warning'),
    onConfirm: () => publishNoteToProfile(id, true, true),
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
        window.location.assign('/blog-settings'),
      )
    } else if (code === 'profile_publication_confirmation_required' && !confirmPublic) {
      await whenNobodyWrites()
      confirmPublishToProfile(id)
    } else {
      toasts.error(t('operation-failed'))
    }
  }
}
