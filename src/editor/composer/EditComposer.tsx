import { toJS } from 'mobx'
import { useState } from 'react'
import { NoteType, noteKindOf } from '../../contracts/legacyNote.ts'
import { notifyCompanionActivity } from '../../stores/frame/companionActivity.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useConvertNote, useNoteMutations } from '../../transport/notes/noteMutations.ts'
import { EditDraft } from './drafts/EditDraft.ts'
import { NoteEditor } from './NoteEditor.tsx'
import type { QuenzoEditorProps } from './QuenzoEditorProps.ts'
import type { ComposerSendRequest } from './sendNote.ts'
import { useWhileMounted } from './useWhileMounted.ts'

/** Edits the note that was selected when it mounted, whatever is selected later. */
export function EditComposer({ onSended, ...frameProps }: Omit<QuenzoEditorProps, 'mode'>) {
  const { t } = useTranslation()
  const notes = RootStore.Get(QuenzoStore)
  const { update } = useNoteMutations()
  const convert = useConvertNote()
  const notifyHost = useWhileMounted(onSended)
  const [note] = useState(() => toJS(notes.curSelectedNote))
  const [draft] = useState(() => note && new EditDraft(note))
  const [files] = useState(() => {
    const stored = note?.attachments ?? []
    // After a lost response, the note already has the files of the draft.
    const added = draft?.files.filter(({ path }) => !stored.some((file) => file.path === path)) ?? []
    return [...stored, ...added]
  })
  if (!note || !draft) return null
  const kindOf = (type: NoteType) => noteKindOf(type === NoteType.NOTE ? type : NoteType.QUENZO) ?? 'QUENZ'

  const save = async ({ content, files, noteType = note.type, references }: ComposerSendRequest) => {
    const { id, version, attachments } = note
    const attachmentIds = files.flatMap(({ attachmentId }) => attachmentId ?? [])
    draft.save(content)
    try {
      const saved = await update.mutateAsync({
        id,
        baseVersion: version,
        content,
        references,
        // Without a list, the service keeps the note's files.
        attachmentIds: attachmentIds.length + attachments.length > 0 ? attachmentIds : undefined,
      })
      note.version = saved.version
      draft.clear(content)
      const toType = kindOf(noteType)
      if (toType !== kindOf(note.type)) await convert.mutateAsync({ id, toType })
      note.type = noteType
    } catch (error) {
      RootStore.Get(ToastPlugin).error(t('operation-failed'))
      throw error
    }
    notifyCompanionActivity()
    RootStore.Get(ToastPlugin).success(t('update-successfully'))
    notifyHost()
  }

  return (
    <NoteEditor
      {...frameProps}
      mode="edit"
      noteId={note.id}
      noteType={note.type}
      content={draft.initialContent}
      attachments={files}
      references={note.references.map(({ toNoteId }) => toNoteId)}
      onChange={(content) => draft.save(content)}
      onUpload={(file) => draft.saveFile(file)}
      onSend={save}
    />
  )
}
