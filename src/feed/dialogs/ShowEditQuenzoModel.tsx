import { toJS } from 'mobx'
import { useEffect, useState } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { CaptureComposer } from '../../editor/composer/capture/CaptureComposer.tsx'
import type { InitialData, QuenzoEditorProps } from '../../editor/composer/QuenzoEditorProps.ts'
import { focusOverlayEditor } from '../../editor/focusLastEditor.ts'
import { holdInSight } from '../../editor/holdInSight.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { type DialogSize, DialogStore } from '../../stores/DialogStore.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { translations } from '../../texts/translations.ts'
import { IconButton } from '../../ui/controls/IconButton.tsx'
import { LateEditor } from './LateEditor.tsx'
import { useFreshNote } from './useFreshNote.ts'

/** Opens a dialog to write a new note, or to edit the selected one. */
export function ShowEditQuenzoModel(
  size: DialogSize = '2xl',
  mode: 'create' | 'edit' = 'edit',
  initialData?: InitialData,
  autoFocus = false,
) {
  const dialog = RootStore.Get(DialogStore)
  const closeEditor = (instant = false) => {
    dialog.close(instant)
    RootStore.Get(QuenzoStore).isCreateMode = false
  }
  DialogStore.show({
    size,
    title: translations.t(mode === 'create' ? 'new-note' : 'edit'),
    onlyContent: true,
    instantEnter: true,
    isDismissable: true,
    // While the last dialog is on its way out, React would go on with that one's note.
    content: <NoteEditorDialog key={randomUuid()} {...{ mode, initialData, autoFocus, closeEditor }} />,
  })
}

interface NoteEditorDialogProps extends Pick<QuenzoEditorProps, 'mode' | 'initialData' | 'autoFocus'> {
  closeEditor: (instant?: boolean) => void
}

/** The editor in a dialog. On phones it is a sheet that can be drawn up over the whole screen. */
export function NoteEditorDialog({ closeEditor, ...editor }: NoteEditorDialogProps) {
  const isWide = useMediaQuery(wideScreen)
  const [fullscreen, setFullscreen] = useState(false)
  const [selected] = useState(() => toJS(RootStore.Get(QuenzoStore).curSelectedNote))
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
  if (editor.mode === 'create') return <CaptureComposer {...props} />
  return selected && <SelectedNoteEditor copy={selected} {...props} />
}

/** Behind the last word of a long note, it would be far out of sight. */
const findCaret = () => window.getSelection()?.focusNode?.parentElement

/** Shows the note at once, and lets people write as soon as its newest text is there. */
function SelectedNoteEditor({ copy, ...props }: QuenzoEditorProps & { copy: LegacyNote }) {
  const fresh = useFreshNote(copy)
  const isFresh = fresh !== undefined
  useEffect(() => {
    if (!isFresh) return
    focusOverlayEditor()
    holdInSight(findCaret, 'nearest')
  }, [isFresh])
  const { version } = fresh ?? copy
  return <LateEditor key={version} {...props} isWaiting={!isFresh} autoFocus={isFresh} />
}
