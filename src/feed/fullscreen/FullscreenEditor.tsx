import './fullscreen.css'
import { observer } from 'mobx-react-lite'
import { useEffect, useMemo, useState } from 'react'
import { flushSync } from 'react-dom'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { EditorOverlay } from '../../editor/EditorOverlay.tsx'
import { focusText } from '../../editor/focusLastEditor.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { IconButton } from '../../ui/controls/IconButton.tsx'
import { LateEditor } from '../dialogs/LateEditor.tsx'
import { useFreshNote } from '../dialogs/useFreshNote.ts'
import { headingOutline } from '../noteText/headingOutline.ts'
import { noteTitle } from '../noteText/noteTitle.ts'
import { beginsBelow } from './beginsBelow.ts'
import { findScrollRegion } from './headingElements.ts'
import { OutlinePanel } from './OutlinePanel.tsx'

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

const fields = 'input, textarea, select, [contenteditable="true"]'

/** Whether a key means that people want to write: E, unless it is a letter of something that is being typed. */
const isEditKey = ({ key, metaKey, ctrlKey, altKey, target }: KeyboardEvent): boolean =>
  key.toLowerCase() === 'e' &&
  !metaKey &&
  !ctrlKey &&
  !altKey &&
  !(target instanceof Element && target.closest(fields))

/**
 * Puts the caret where the reader is. From the beginning or the end of a long text, the first letter would take them
 * away from what they want to change.
 */
function focusReadingPlace() {
  const region = findScrollRegion()
  const text = region?.querySelector<HTMLElement>('[data-slate-editor][contenteditable="true"]')
  if (!region || !text) return
  const { top } = region.getBoundingClientRect()
  const blocks = [...text.querySelectorAll('[data-block-id]')]
  focusText(text, blocks.find((block) => beginsBelow(block, top)) ?? blocks.at(-1))
}

/** Where the text is 720 px wide and the panel has room beside it. */
const roomBesideText = '(width >= 1296px)'

interface NoteOutlineProps {
  noteId: string
  /** Markdown. */
  content: string
  visible: boolean
}

/** The headings of the open note, beside its text. One heading needs no outline. */
export const NoteOutline = observer(function NoteOutline({ noteId, content, visible }: NoteOutlineProps) {
  const hasRoom = useMediaQuery(roomBesideText)
  const written = RootStore.Get(QuenzoStore).getEditDraft(noteId)?.content || content
  const headings = useMemo(() => headingOutline(written), [written])
  return visible && hasRoom && headings.length > 1 && <OutlinePanel headings={headings} />
})
