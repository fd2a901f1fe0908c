import { toJS } from 'mobx'
import { useState } from 'react'
import type { QuenzoEditorProps } from '../../editor/composer/QuenzoEditorProps.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { IconButton } from '../../shell/controls/IconButton.tsx'
import { LoadingIcon } from '../../shell/controls/LoadingIcon.tsx'
import { QuenzoEditor } from '../../startup/boot/editorPreload.ts'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { QuenzoStore } from '../../startup/stores/notes/QuenzoStore.ts'
import { RootStore } from '../../startup/stores/RootStore.ts'
import { useFreshNote } from './useFreshNote.ts'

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
  if (editor.mode === 'create') return <QuenzoEditor {...props} />
  return selected && <SelectedNoteEditor copy={selected} {...props} />
}

function SelectedNoteEditor({ copy, ...props }: QuenzoEditorProps & { copy: LegacyNote }) {
  return useFreshNote(copy) ? <QuenzoEditor {...props} /> : <LoadingIcon size={28} className="feed-loading" />
}
