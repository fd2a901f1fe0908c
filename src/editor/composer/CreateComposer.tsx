import { useState } from 'react'
import { toDraftAttachment } from '../../attachments/uploads/uploadedFile.ts'
import { noteKindOf } from '../../contracts/legacyNote.ts'
import { notifyCompanionActivity } from '../../stores/frame/companionActivity.ts'
import { matchNote } from '../../stores/notes/arrivedNote.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { notesWithText } from '../../transport/notes/notesWithText.ts'
import { useNoteMutations } from '../../transport/notes/useNoteMutations.ts'
import type { ComposerSendRequest } from './ComposerSendRequest.ts'
import { newNoteDraft } from './drafts/newNoteDraft.ts'
import { hasVisibleText } from './hasVisibleText.ts'
import { NoteEditor } from './NoteEditor.tsx'
import type { QuenzoEditorProps } from './QuenzoEditorProps.ts'
import { hasArrived } from './sending/hasArrived.ts'
import { isRefusal } from './sending/isRefusal.ts'
import { showListOf } from './sending/showListOf.ts'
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
