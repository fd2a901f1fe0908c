import { TRPCClientError } from '@trpc/client'
import { useState } from 'react'
import { toDraftAttachment } from '../../attachments/uploads/uploadedFile.ts'
import { NoteType, noteKindOf } from '../../contracts/legacyNote.ts'
import { later } from '../../platform/later.ts'
import { notifyCompanionActivity } from '../../stores/frame/companionActivity.ts'
import { currentNoteListKey, NOTE_LIST_KEYS } from '../../stores/frame/noteListPaths.ts'
import { arrivedNote, matchNote } from '../../stores/notes/arrivedNote.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { navigate } from '../../transport/navigate.ts'
import { notesWithText } from '../../transport/notes/notesWithText.ts'
import { useNoteMutations } from '../../transport/notes/useNoteMutations.ts'
import type { ComposerSendRequest } from './ComposerSendRequest.ts'
import { newNoteDraft } from './drafts/newNoteDraft.ts'
import { hasVisibleText } from './hasVisibleText.ts'
import { NoteEditor } from './NoteEditor.tsx'
import type { QuenzoEditorProps } from './QuenzoEditorProps.ts'
import { useWhileShown } from './sending/useWhileShown.ts'

/** Writes new notes. What is not sent yet stays on the device. */
export function CreateComposer({ onSended, stayOnPage = false, ...place }: Omit<QuenzoEditorProps, 'mode'>) {
  const { t } = useTranslation()
  const notes = RootStore.Get(QuenzoStore)
  const { create } = useNoteMutations()
  const tellHost = useWhileShown(onSended)
  const [draft] = useState(() => ({
    content: newNoteDraft.read(),
    attachments: notes.createAttachmentsStorage.list,
  }))

  const send = async ({ content, files, noteType = 0, references }: ComposerSendRequest) => {
    const { href } = window.location
    const sentAt = Date.now()
    const earlier = notesWithText(content)
    const attachmentIds = files.flatMap(({ attachmentId }) => attachmentId ?? [])
    try {
      const note = await create.mutateAsync({
        content,
        type: noteKindOf(noteType),
        references: references.length > 0 ? references : undefined,
        attachmentIds: attachmentIds.length > 0 ? attachmentIds : undefined,
      })
      matchNote(note)
    } catch (error) {
      const sent = { sentAt, earlier, content, attachments: files.map(toDraftAttachment) }
      if (!isRefusal(error) && (await hasArrived(sent))) return
      RootStore.Get(ToastPlugin).error(t('operation-failed'))
      throw error
    }
    notifyCompanionActivity()
    // Who has gone elsewhere since is not called back.
    if (!stayOnPage && window.location.href === href) showListOf(notes.noteTypeDefault)
  }

  return (
    <NoteEditor
      {...place}
      mode="create"
      content={draft.content}
      attachments={draft.attachments}
      onChange={(content) => newNoteDraft.keep(hasVisibleText(content) ? content : '')}
      onUpload={(file) => notes.createAttachmentsStorage.push(file)}
      onSend={send}
      onOptimisticCommit={() => {
        RootStore.Get(ToastPlugin).success(t('create-successfully'))
        tellHost()
      }}
    />
  )
}

/** Whether the service itself has said no. Any other failure may have come after it made the note. */
function isRefusal(error: unknown): boolean {
  const status: unknown = error instanceof TRPCClientError ? error.data?.httpStatus : undefined
  return typeof status === 'number' && status >= 400 && status < 500
}

/** Milliseconds. The words are out of sight until this is known. */
const patience = 4000

/**
 * Whether the service has a note though its answer got lost: on the way, or because the page is just being left, which
 * ends all requests and then, a moment later, the page.
 */
async function hasArrived(note: Parameters<typeof arrivedNote>[0]): Promise<boolean> {
  const tooLate = later(patience)
  try {
    return Boolean(await Promise.race([arrivedNote(note), tooLate]))
  } catch {
    return false
  }
}

/** Leads to the list that new notes of a type go to, unless it is on screen. */
function showListOf(type: NoteType) {
  const { quenzo, notes } = NOTE_LIST_KEYS
  const isThere =
    type === NoteType.NOTE ? currentNoteListKey() === 'notes' : window.location.pathname === quenzo
  if (isThere) return
  navigate(type === NoteType.NOTE ? notes : quenzo)
  RootStore.Get(QuenzoStore).forceQuery += 1
}
