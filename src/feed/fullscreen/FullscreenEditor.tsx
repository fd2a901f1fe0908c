import { useEffect, useState } from 'react'
import { flushSync } from 'react-dom'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { EditorOverlay } from '../../editor/EditorOverlay.tsx'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { IconButton } from '../../ui/controls/IconButton.tsx'
import { LateEditor } from '../dialogs/LateEditor.tsx'
import { useFreshNote } from '../dialogs/useFreshNote.ts'
import { noteTitle } from '../noteText/noteTitle.ts'
import { focusReadingPlace } from './focusReadingPlace.ts'
import { isEditKey } from './isEditKey.ts'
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

/** For styles of the page behind. */
function useOpenMark() {
  useEffect(() => {
    const { dataset } = document.documentElement
    dataset.documentEditorOpen = 'true'
    return () => {
      delete dataset.documentEditorOpen
    }
  }, [])
}

function OpenEditor({ quenzoItem, onClose, startInEdit = false }: Omit<FullscreenEditorProps, 'isOpen'>) {
  const isPhone = !useMediaQuery(wideScreen)
  const [isFullscreen, setFullscreen] = useState(true)
  const [isEditing, setEditing] = useState(startInEdit || isPhone)
  const fresh = useFreshNote(quenzoItem)
  const { id, version, title, content } = fresh ?? quenzoItem
  useOpenMark()

  const enterEdit = () => {
    flushSync(() => setEditing(true))
    focusReadingPlace()
  }
  return (
    <EditorOverlay
      active
      portal
      presentation={isPhone || isFullscreen ? 'fullscreen' : 'dialog'}
      label={noteTitle(title, content)}
      onDismiss={onClose}
      onKeyDown={(event) => {
        if (isEditing || !isEditKey(event)) return
        event.preventDefault()
        enterEdit()
      }}
    >
      <NoteOutline noteId={id} content={content} visible={!isPhone && isFullscreen} />
      <LateEditor
        // Most cards are up to date: their text can be read at once, and stays as it is when the service has answered.
        key={version}
        mode="edit"
        showTopToolbar
        fullscreen={isPhone || isFullscreen}
        onFullscreenChange={isPhone ? onClose : setFullscreen}
        readOnly={!isEditing}
        isWaiting={isEditing && !fresh}
        onEnterEdit={enterEdit}
        onDismiss={onClose}
        onSended={onClose}
        topActions={!isPhone && <IconButton tooltip="close" icon="tabler:x" size={18} onClick={onClose} />}
      />
    </EditorOverlay>
  )
}
