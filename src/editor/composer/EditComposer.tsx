import { toJS } from 'mobx'
import { useState } from 'react'
import { NoteType, noteKindOf } from '../../contracts/legacyNote.ts'
import { notifyCompanionActivity } from '../../stores/frame/companionActivity.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useConvertNote } from '../../transport/notes/useConvertNote.ts'
import { useNoteMutations } from '../../transport/notes/useNoteMutations.ts'
import type { ComposerSendRequest } from './ComposerSendRequest.ts'
import { EditDraft } from './drafts/EditDraft.ts'
import { NoteEditor } from './NoteEditor.tsx'
import type { QuenzoEditorProps } from './QuenzoEditorProps.ts'
import { useWhileShown } from './sending/useWhileShown.ts'

/** Changes the note that was selected when it opened, whatever is selected later. */
export function EditComposer({ onSended, ...place }: Omit<QuenzoEditorProps, 'mode'>) {
  const { t } = useTranslation()
  const notes = RootStore.Get(QuenzoStore)
  const { update } = useNoteMutations()
  const convert = useConvertNote()
  const tellHost = useWhileShown(onSended)
  const [note] = useState(() => toJS(notes.curSelectedNote))
  const [draft] = useState(() => note && new EditDraft(note))
  const [files] = useState(() => {
    const stored = note?.attachments ?? []
    // After a lost answer the note has the files that its draft added.
    const added = draft?.files.filter(({ path }) => !stored.some((file) => file.path === path)) ?? []
    return [...stored, ...added]
  })
  if (!note || !draft) return null
  const kindOf = (type: NoteType) => noteKindOf(type === NoteType.NOTE ? type : NoteType.QUENZO) ?? 'QUENZ'

  const save = async ({ content, files, noteType = note.type, references }: ComposerSendRequest) => {
    const { id, version, attachments } = note
    const attachmentIds = files.flatMap(({ attachmentId }) => attachmentId ?? [])
    draft.keep(content)
    try {
      const saved = await update.mutateAsync({
        id,
        baseVersion: version,
        content,
        references,
        // Without a list the service keeps the files that it has.
        attachmentIds: attachmentIds.length + attachments.length > 0 ? attachmentIds : undefined,
      })
      note.version = saved.version
      draft.finish(content)
      const toType = kindOf(noteType)
      if (toType !== kindOf(note.type)) await convert.mutateAsync({ id, toType })
      note.type = noteType
    } catch (error) {
      RootStore.Get(ToastPlugin).error(t('operation-failed'))
      throw error
    }
    notifyCompanionActivity()
    RootStore.Get(ToastPlugin).success(t('update-successfully'))
    tellHost()
  }

  return (
    <NoteEditor
      {...place}
      mode="edit"
      noteId={note.id}
      noteType={note.type}
      content={draft.opened}
      attachments={files}
      references={note.references.map(({ toNoteId }) => toNoteId)}
      onChange={(content) => draft.keep(content)}
      onUpload={(file) => draft.keepFile(file)}
      onSend={save}
    />
  )
}
