import { useRef } from 'react'
import { toDraftAttachment } from '../attachments/uploads/uploadedFile.ts'
import { isReadByOthers } from '../contracts/notes/isReadByOthers.ts'
import { type LegacyNote, NoteType, noteKindOf, toLegacyNote } from '../contracts/notes/legacyNote.ts'
import { randomUuid } from '../platform/randomUuid.ts'
import { notifyCompanionActivity } from '../stores/frame/companionActivity.ts'
import { RootStore } from '../stores/RootStore.ts'
import { ToastPlugin } from '../stores/toasts/Toast.ts'
import { type Attempt, isSameNote } from '../stores/unsent/returnedNotes.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { isNotFound } from '../transport/isNotFound.ts'
import { useConvertNote, useRestoreNote, useSaveEditedNote } from '../transport/notes/noteMutations.ts'
import { withReason } from '../transport/withReason.ts'
import { askToConfirm } from '../ui/overlays/dialogs/askToConfirm.tsx'
import { ChangedElsewhereError, checkEdited, forgetSent, InTrashError } from './checkEdited.ts'
import { deliverNote } from './deliverNote.ts'
import type { DraftText } from './drafts/draftState.ts'
import type { EditDraft } from './drafts/EditDraft.ts'
import { withLaterLines } from './drafts/withLaterLines.ts'
import type { ComposerSendRequest } from './sendNote.ts'

interface Edit {
  /** As the editor has read it. Updated after saving, and if it has changed elsewhere. */
  note: LegacyNote
  draft: EditDraft
  /** What is sent instead of the editor's text: that, with what was written elsewhere since. */
  joined?: DraftText
}

class TypeNotChangedError extends Error {}

/**
 * Returns a function that saves an edited note and shows the outcome. If the note has changed elsewhere, it keeps the words
 * as a draft and calls back, to show the note as it is now.
 */
export function useSaveNote(onChangedElsewhere: () => void) {
  const { t } = useTranslation()
  const saveText = useSaveEditedNote({ quiet: true })
  const restore = useRestoreNote({ quiet: true })
  const convert = useConvertNote({ quiet: true })
  const toasts = RootStore.Get(ToastPlugin)
  /** What was sent as a new note, and may have arrived. */
  const unanswered = useRef<Attempt[]>([])

  /** Like the others below, returns the key of the message that confirms it. */
  async function saveChanges({ note, draft, joined }: Edit, request: ComposerSendRequest) {
    const { references, noteType = note.type } = request
    const { id, version, isArchived } = note
    const { content, base = note.content } = joined ?? { content: request.content }
    const attachmentIds = idsOf(request)
    const saved = await saveText.mutateAsync({
      id,
      baseVersion: version,
      content,
      references,
      readReferences: note.references.map(({ toNoteId }) => toNoteId),
      // Without a list, the service keeps the note's files.
      attachmentIds: attachmentIds.length + note.attachments.length > 0 ? attachmentIds : undefined,
      readAttachmentIds: note.attachments.map((file) => file.id),
      check: (current) => checkEdited(current, base, content),
    })
    Object.assign(note, toLegacyNote(saved), { type: note.type })
    draft.clear(request.content, attachmentIds)
    const toType = kindOf(noteType)
    if (toType !== kindOf(note.type)) {
      await convert.mutateAsync({ id, toType }).catch((cause) => {
        // The editor lacks what was written or added elsewhere, and its next save would delete that.
        if (joined || saved.attachments.some((file) => !attachmentIds.includes(file.id))) onChangedElsewhere()
        throw new TypeNotChangedError('Only the text is saved', { cause })
      })
    }
    note.type = noteType
    // Otherwise its card leaves the list without a word.
    return saved.archived && !isArchived ? 'saved-in-archive' : 'update-successfully'
  }

  /** For a note that was deleted elsewhere: its text is nowhere else. */
  async function saveAsNewNote({ note, draft }: Edit, request: ComposerSendRequest) {
    const { content, files, noteType = note.type } = request
    const written = { content, attachments: files.map(toDraftAttachment) }
    const { id = randomUuid() } = unanswered.current.find((attempt) => isSameNote(attempt, written)) ?? {}
    const attempts = unanswered.current
    // Sent anew after a lost answer, it would be there twice.
    unanswered.current = [...attempts, { id, ...written }]
    const outcome = await deliverNote({ ...request, noteType, id, attempts })
    unanswered.current = []
    draft.clear(content, idsOf(request))
    return outcome === 'kept' ? 'saved-offline' : 'create-successfully'
  }

  async function restoreAndSave(edit: Edit, request: ComposerSendRequest) {
    const wasShared = isReadByOthers(edit.note)
    await restore.mutateAsync({ id: edit.note.id })
    const message = await saveChanges(edit, request)
    return wasShared ? 'restored-not-shared' : message
  }

  const askForNewNote = () =>
    askToConfirm({
      title: t('note-was-deleted'),
      content: t('keep-words-as-new-note'),
      action: t('save-as-new-note'),
      variant: 'primary',
    })

  const askToRestore = () =>
    askToConfirm({
      title: t('this-note-is-in-the-trash'),
      content: t('restore-note-to-save'),
      action: t('restore'),
      variant: 'primary',
    })

  /** Rejects if the note is not saved. The words are then a draft. */
  async function recover(error: unknown, edit: Edit, request: ComposerSendRequest): Promise<string> {
    if (error instanceof ChangedElsewhereError) {
      const before = edit.joined ?? { content: request.content, base: edit.note.content }
      const joined = withLaterLines(before, error.current.content)
      // The editor doesn't show them joined. If this fails, the next try must not delete what was written elsewhere.
      if (joined !== before) {
        return save({ ...edit, joined }, request).finally(() => forgetSent(edit.note.id))
      }
      Object.assign(edit.note, toLegacyNote(error.current))
      toasts.error(t('note-changed-elsewhere'))
      onChangedElsewhere()
    } else if (error instanceof InTrashError) {
      if (await askToRestore()) return restoreAndSave(edit, request).catch(reportFailure)
    } else if (isNotFound(error)) {
      if (await askForNewNote()) return saveAsNewNote(edit, request).catch(reportFailure)
    } else reportFailure(error)
    throw error
  }

  function reportFailure(error: unknown): never {
    const text = error instanceof TypeNotChangedError ? 'note-type-not-changed' : 'changes-not-saved'
    toasts.error(withReason(t(text), error))
    throw error
  }

  function save(edit: Edit, request: ComposerSendRequest): Promise<string> {
    // On the device first: the page may be closed before the response.
    edit.draft.save(request.content)
    return saveChanges(edit, request).catch((error) => recover(error, edit, request))
  }

  return async (edit: Edit, request: ComposerSendRequest) => {
    toasts.success(t(await save(edit, request)))
    notifyCompanionActivity()
  }
}

const kindOf = (type: NoteType) => noteKindOf(type === NoteType.NOTE ? type : NoteType.QUENZO) ?? 'QUENZ'

const idsOf = ({ files }: ComposerSendRequest) => files.flatMap(({ attachmentId }) => attachmentId ?? [])
