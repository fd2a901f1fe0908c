import { toJS } from 'mobx'
import { useEffect, useState } from 'react'
import { CaptureComposer } from '../../composer/capture/CaptureComposer.tsx'
import type { InitialData, QuenzoEditorProps } from '../../composer/QuenzoEditorProps.ts'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { type DialogSize, DialogStore } from '../../stores/DialogStore.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { translations } from '../../texts/translations.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { onDemand } from '../../ui/onDemand.tsx'

export const SelectedNoteEditor = onDemand(
  async () => (await import('./SelectedNoteEditor.tsx')).SelectedNoteEditor,
)

/** Opens a dialog to write a new note, or to edit the selected one. */
export function ShowEditQuenzoModel(
  size: DialogSize = '2xl',
  mode: 'create' | 'edit' = 'edit',
  initialData?: InitialData,
  autoFocus = false,
  autoStartAudio = false,
) {
  const dialog = RootStore.Get(DialogStore)
  const notes = RootStore.Get(QuenzoStore)
  const closeEditor = (instant = false) => {
    dialog.close(instant)
    notes.isCreateMode = false
  }
  const note = toJS(notes.curSelectedNote)
  DialogStore.show({
    size,
    title: translations.t(mode === 'create' ? 'new-note' : 'edit'),
    onlyContent: true,
    instantEnter: true,
    isDismissable: true,
    finalFocus: mode === 'edit' && note ? () => menuButtonOf(note) : undefined,
    // A new key: while the last dialog is closing, React would reuse the state with its note.
    content: (
      <NoteEditorDialog
        key={randomUuid()}
        {...{ mode, initialData, autoFocus, autoStartAudio, closeEditor }}
        note={note}
        reopen={() => ShowEditQuenzoModel(size)}
      />
    ),
  })
}

/** A double click on a card gives it no focus, which would return to the card that had it last. */
const menuButtonOf = ({ id }: LegacyNote) =>
  document.querySelector<HTMLElement>(`[data-note-card-id="${CSS.escape(id)}"] button[aria-haspopup="menu"]`)

interface NoteEditorDialogProps
  extends Pick<QuenzoEditorProps, 'mode' | 'initialData' | 'autoFocus' | 'autoStartAudio'> {
  /** The note to edit. */
  note: LegacyNote | null
  closeEditor: (instant?: boolean) => void
  /** Opens the dialog again after another one has taken its place. */
  reopen?: () => void
}

/** The editor in a dialog. On phones, this is a sheet that can be expanded to fullscreen. */
export function NoteEditorDialog({ note, closeEditor, reopen, ...editor }: NoteEditorDialogProps) {
  const isWide = useMediaQuery(wideScreen)
  const [fullscreen, setFullscreen] = useState(false)
  const notes = RootStore.Get(QuenzoStore)
  const isNew = editor.mode === 'create'
  useEffect(() => {
    if (!isNew) return
    notes.isNewNoteInDialog = true
    return () => {
      notes.isNewNoteInDialog = false
    }
  }, [notes, isNew])
  const onPhone = { fullscreen, onFullscreenChange: setFullscreen, onDismiss: () => closeEditor(true) }
  const props: QuenzoEditorProps = {
    ...editor,
    ...(isWide ? {} : onPhone),
    isInDialog: true,
    onSended: () => closeEditor(),
    topActions: isWide && (
      <IconButton tooltip="close" icon="tabler:x" size={17} onClick={() => closeEditor()} />
    ),
  }
  if (isNew) return <CaptureComposer {...props} />
  return (
    note && (
      <SelectedNoteEditor
        isOpen
        onOpenChange={() => closeEditor()}
        copy={note}
        onClose={closeEditor}
        reopen={reopen}
        {...props}
      />
    )
  )
}
