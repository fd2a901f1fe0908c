import { useEffect, useState } from 'react'
import { EditorOverlay } from '../../editor/EditorOverlay.tsx'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { IconButton } from '../../shell/controls/IconButton.tsx'
import { LoadingIcon } from '../../shell/controls/LoadingIcon.tsx'
import { QuenzoEditor } from '../../startup/boot/editorPreload.ts'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { useFreshNote } from '../dialogs/useFreshNote.ts'
import { NoteOutline } from './NoteOutline.tsx'
import './fullscreen.css'

interface FullscreenEditorProps {
  quenzoItem: LegacyNote
  isOpen: boolean
  onClose: () => void
  /** People came to write, not to read. */
  startInEdit?: boolean
}

/** One note over the whole screen, to read it and to write on. */
export const FullscreenEditor = ({ isOpen, ...props }: FullscreenEditorProps) =>
  isOpen && <OpenEditor key={props.quenzoItem.id} {...props} />

function OpenEditor({ quenzoItem, onClose, startInEdit = false }: Omit<FullscreenEditorProps, 'isOpen'>) {
  const isPhone = !useMediaQuery(wideScreen)
  const [isFullscreen, setFullscreen] = useState(true)
  const [isEditing, setEditing] = useState(startInEdit || isPhone)
  const note = useFreshNote(quenzoItem)

  useEffect(() => {
    const { dataset } = document.documentElement
    dataset.documentEditorOpen = 'true'
    return () => {
      delete dataset.documentEditorOpen
    }
  }, [])

  const changeFullscreen = (isFull: boolean) => {
    if (isPhone) onClose()
    else setFullscreen(isFull)
  }
  return (
    <EditorOverlay
      active
      portal
      presentation={isPhone || isFullscreen ? 'fullscreen' : 'dialog'}
      onDismiss={onClose}
    >
      {note ? (
        <>
          <NoteOutline content={note.content} visible={!isPhone && isFullscreen} />
          <QuenzoEditor
            mode="edit"
            showTopToolbar
            fullscreen={isPhone || isFullscreen}
            onFullscreenChange={changeFullscreen}
            readOnly={!isEditing}
            onEnterEdit={() => setEditing(true)}
            onDismiss={onClose}
            onSended={onClose}
            topActions={
              !isPhone && <IconButton tooltip="close" icon="tabler:x" size={18} onClick={onClose} />
            }
          />
        </>
      ) : (
        <LoadingIcon size={28} className="feed-loading" />
      )}
    </EditorOverlay>
  )
}
