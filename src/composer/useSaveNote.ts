import { type LegacyNote, NoteType, noteKindOf } from '../contracts/notes/legacyNote.ts'
import { notifyCompanionActivity } from '../stores/frame/companionActivity.ts'
import { RootStore } from '../stores/RootStore.ts'
import { ToastPlugin } from '../stores/toasts/Toast.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { isNotFound } from '../transport/isNotFound.ts'
import { useConvertNote, useNoteMutations } from '../transport/notes/noteMutations.ts'
import { askToConfirm } from '../ui/overlays/dialogs/askToConfirm.tsx'
import type { EditDraft } from './drafts/EditDraft.ts'
import type { ComposerSendRequest } from './sendNote.ts'

interface Edit {
  /** Updated after saving. */
  note: LegacyNote
  draft: EditDraft
}

/** Returns a function that saves an edited note and shows the outcome. */
export function useSaveNote() {
  const { t } = useTranslation()
  const { create, update } = useNoteMutations({ quiet: true })
  const convert = useConvertNote({ quiet: true })
  const toasts = RootStore.Get(ToastPlugin)

  async function saveChanges({ note, draft }: Edit, request: ComposerSendRequest) {
    const { content, references, noteType = note.type } = request
    const { id, version, attachments } = note
    const attachmentIds = idsOf(request)
    const saved = await update.mutateAsync({
      id,
      baseVersion: version,
      content,
      references,
      // Without a list, the service keeps the note's files.
      attachmentIds: attachmentIds.length + attachments.length > 0 ? attachmentIds : undefined,
    })
    Object.assign(note, { version: saved.version, content })
    draft.clear(content)
    const toType = kindOf(noteType)
    if (toType !== kindOf(note.type)) await convert.mutateAsync({ id, toType })
    note.type = noteType
  }

  /** For a note that was deleted elsewhere: its text is nowhere else. */
  async function saveAsNewNote({ note, draft }: Edit, request: ComposerSendRequest) {
    const { content, references, noteType = note.type } = request
    await create.mutateAsync({ content, type: kindOf(noteType), references, attachmentIds: idsOf(request) })
    draft.clear(content)
  }

  const askForNewNote = () =>
    askToConfirm({
      title: t('note-was-deleted'),
      content: t('keep-words-as-new-note'),
      action: t('save-as-new-note'),
      variant: 'primary',
    })

  function reportFailure(error: unknown): never {
    toasts.error(t('operation-failed'))
    throw error
  }

  return async (edit: Edit, request: ComposerSendRequest) => {
    // On the device first: the page may be closed before the response.
    edit.draft.save(request.content)
    try {
      await saveChanges(edit, request)
      toasts.success(t('update-successfully'))
    } catch (error) {
      if (!isNotFound(error)) reportFailure(error)
      if (!(await askForNewNote())) throw error
      await saveAsNewNote(edit, request).catch(reportFailure)
      toasts.success(t('create-successfully'))
    }
    notifyCompanionActivity()
  }
}

const kindOf = (type: NoteType) => noteKindOf(type === NoteType.NOTE ? type : NoteType.QUENZO) ?? 'QUENZ'

const idsOf = ({ files }: ComposerSendRequest) => files.flatMap(({ attachmentId }) => attachmentId ?? [])
