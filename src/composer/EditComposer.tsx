import { toJS } from 'mobx'
import { type ComponentProps, useEffect, useState } from 'react'
import { QuenzoStore } from '../stores/notes/QuenzoStore.ts'
import { RootStore } from '../stores/RootStore.ts'
import type { EditDraft as StoredDraft } from '../stores/unsent/noteDrafts.ts'
import { event } from '../transport/event.ts'
import { takeUpDraft } from './drafts/draftsSetAside.ts'
import { EditDraft } from './drafts/EditDraft.ts'
import { withLaterLines } from './drafts/withLaterLines.ts'
import { NoteEditor } from './NoteEditor.tsx'
import { DraftNotice } from './notices/DraftNotice.tsx'
import { ReadersNotice } from './notices/ReadersNotice.tsx'
import type { QuenzoEditorProps } from './QuenzoEditorProps.ts'
import { useCoverImage } from './useCoverImage.ts'
import { useSaveNote } from './useSaveNote.ts'
import { useWhileMounted } from './useWhileMounted.ts'

interface Edit extends Pick<ComponentProps<typeof DraftNotice>, 'offered'> {
  draft: EditDraft
  round: number
}

/** Edits one note, whatever is selected later. */
export function EditComposer(props: Omit<QuenzoEditorProps, 'mode'>) {
  const { onSended, note: given, isLatest = false, ...frameProps } = props
  const [note] = useState(() => {
    const note = given ?? RootStore.Get(QuenzoStore).curSelectedNote
    // A copy, since saving updates it.
    return note && { ...toJS(note) }
  })
  const [edit, setEdit] = useState<Edit | null>(
    () => note && { draft: new EditDraft(note), round: 0, offered: undefined },
  )
  const notifyHost = useWhileMounted(() => {
    event.emit('aiwrite:ended')
    onSended?.()
  })
  const save = useSaveNote(useWhileMounted(() => show()))
  const coverImage = useCoverImage(note)
  useEffect(() => {
    if (isLatest) edit?.draft.settle()
  }, [edit, isLatest])
  useEffect(() => () => edit?.draft.leave(), [edit])
  if (!note || !edit) return null

  /** Replaces what is shown: by a draft that was set aside, or by the note. */
  function show(offer?: StoredDraft) {
    if (!note || !edit) return
    edit.draft.setAside()
    const offered = offer && takeUp(offer, note.content)
    setEdit({ draft: new EditDraft(note), round: edit.round + 1, offered })
  }

  const { draft, round, offered } = edit
  return (
    <NoteEditor
      {...frameProps}
      key={round}
      coverImage={coverImage}
      autoFocus={frameProps.autoFocus || round > 0}
      mode="edit"
      noteId={note.id}
      noteType={note.type}
      content={draft.initialContent}
      suggested={draft.initialSuggested}
      attachments={[
        // Without pictures that the draft has deleted from the text.
        ...note.attachments.filter(
          ({ path }) => !note.content.includes(path) || draft.initialContent.includes(path),
        ),
        ...draft.files,
      ]}
      references={note.references.map(({ toNoteId }) => toNoteId)}
      notice={
        <>
          <ReadersNotice note={note} />
          <DraftNotice
            note={note}
            edited={draft}
            offered={offered}
            onOpenDraft={show}
            onOpenNote={() => show()}
          />
        </>
      }
      onChange={(content, suggested) => draft.save(content, suggested)}
      onUpload={(file) => draft.saveFile(file)}
      onDeleted={({ attachmentId }) => {
        note.attachments = note.attachments.filter(({ id }) => id !== attachmentId)
      }}
      onSend={async (request) => {
        await save({ note, draft }, request)
        notifyHost()
      }}
    />
  )
}

/** Goes on with a draft that was set aside. Returns the text that says what sending it does. */
function takeUp(offer: StoredDraft, note: string): Edit['offered'] {
  const joined = withLaterLines(offer, note, { holds: true })
  takeUpDraft({ ...offer, ...joined }, note)
  if (offer.base === note) return 'changes-not-sent-yet'
  return joined === offer ? 'draft-replaces-newer-note' : 'draft-holds-in-same-lines'
}
