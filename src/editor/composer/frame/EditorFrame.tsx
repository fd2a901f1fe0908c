import { observer } from 'mobx-react-lite'
import { type DragEvent, type ReactNode, useEffect, useEffectEvent, useRef } from 'react'
import { NoteType } from '../../../contracts/legacyNote.ts'
import { useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import { IconButton } from '../../../ui/controls/IconButton.tsx'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import { MobileSheetHandle } from '../../../ui/overlays/sheet/MobileSheetHandle.tsx'
import { EditorOverlay } from '../../EditorOverlay.tsx'
import { HashtagPicker } from '../controls/HashtagPicker.tsx'
import { SendButton } from '../controls/SendButton.tsx'
import { UploadMenu } from '../controls/UploadMenu.tsx'
import type { EditorStore } from '../EditorStore.ts'
import type { ComposerPlace } from '../QuenzoEditorProps.ts'
import { FrameHeader } from './FrameHeader.tsx'
import { type FrameShape, frameShape } from './frameShape.ts'
import { hideKeyboardOnScroll } from './hideKeyboardOnScroll.ts'
import { useSheetHeight } from './useSheetHeight.ts'

interface EditorFrameProps extends ComposerPlace {
  store: EditorStore
  children: (shape: FrameShape) => ReactNode
}

/** The marks by which dialogs, sheets and later toolbars find the parts of an editor. */
function marksOf({ kind, isFull, isDocument }: FrameShape) {
  const isSheet = kind === 'sheet' || undefined
  return {
    surface: {
      'data-kind': kind,
      'data-editor-surface': true,
      'data-document-editor': isDocument || undefined,
      'data-mobile-editor-sheet-surface': isSheet,
      'data-mobile-editor-sheet-expanded': (isSheet && isFull) || undefined,
    },
    region: isSheet
      ? { 'data-mobile-editor-sheet-scroll-region': true, 'data-editor-scroll-region': isFull || undefined }
      : { 'data-editor-scroll-region': kind !== 'card' || undefined },
    bar: {
      'data-editor-bottom-toolbar': true,
      'data-mobile-editor-sheet-toolbar': isSheet,
      'data-document-editor-toolbar': isDocument || undefined,
    },
  }
}

/** Gives an editor the form that its place asks for, and what belongs around the text there. */
export const EditorFrame = observer(function EditorFrame({ store, children, ...place }: EditorFrameProps) {
  const { readOnly = false, hiddenToolbar = false, fullscreen, isInDialog = false, afterContent } = place
  const {
    isWaiting = false,
    showTopToolbar = false,
    onFullscreenChange,
    onDismiss,
    onEnterEdit,
    topActions,
  } = place
  const isWide = useMediaQuery(wideScreen)
  const { mode, isFullscreen } = store
  const shape = frameShape({ mode, isWide, isInDialog, fullscreen, isFullscreen, showTopToolbar })
  const { kind, isFull, isDocument } = shape
  const marks = marksOf(shape)
  const surface = useRef<HTMLDivElement>(null)
  useSheetHeight(surface, kind === 'sheet' && !isDocument)

  const setFullscreen = (next: boolean) => {
    if (fullscreen === undefined) store.setFullscreen(next)
    onFullscreenChange?.(next)
  }
  const drop = (event: DragEvent) => {
    const files = [...event.dataTransfer.files]
    if (files.length === 0 || readOnly) return
    event.preventDefault()
    event.stopPropagation()
    store.addFiles(files)
  }
  const hasBar = !readOnly && !(kind === 'page' && isWide)
  const actions = !readOnly && !hiddenToolbar && <ActionRow store={store} />
  return (
    <EditorOverlay
      active={kind !== 'sheet' && fullscreen === undefined && isFull}
      onDismiss={() => setFullscreen(false)}
    >
      <div
        ref={surface}
        className="composer"
        {...marks.surface}
        onDragOverCapture={(event) => event.dataTransfer.types.includes('Files') && event.preventDefault()}
        onDropCapture={drop}
      >
        {kind === 'sheet' && (
          <SheetHandle shape={shape} onFullscreenChange={setFullscreen} onDismiss={onDismiss} />
        )}
        <FrameHeader
          shape={shape}
          onFullscreenChange={setFullscreen}
          onEnterEdit={readOnly ? onEnterEdit : undefined}
          topActions={topActions}
        >
          {!hasBar && actions}
        </FrameHeader>
        <div
          ref={isDocument && !isWide ? hideKeyboardOnScroll : undefined}
          className="composer-text"
          inert={store.isLocked || isWaiting}
          {...marks.region}
        >
          <div data-editor-content>{children(shape)}</div>
          {afterContent}
        </div>
        {hasBar && (
          <div className="composer-bar" inert={isWaiting} {...marks.bar}>
            {actions}
            <SendButton store={store} />
          </div>
        )}
        {!hasBar && !readOnly && <SendButton store={store} isFullscreen />}
      </div>
    </EditorOverlay>
  )
})

interface SheetHandleProps {
  shape: FrameShape
  onFullscreenChange: (isFullscreen: boolean) => void
  onDismiss?: () => void
}

/** Draws the editor's sheet up over the screen, and away. */
const SheetHandle = ({ shape, onFullscreenChange, onDismiss }: SheetHandleProps) => (
  <MobileSheetHandle
    expanded={shape.isFull}
    onExpandedChange={onFullscreenChange}
    onDismiss={onDismiss}
    expandedDragBehavior={onDismiss ? 'dismiss' : 'collapse'}
    handleClickBehavior={shape.isDocument ? 'dismiss' : 'toggle'}
  />
)

/** What belongs to a note beside its text. */
const ActionRow = observer(function ActionRow({ store }: { store: EditorStore }) {
  return (
    <div className="composer-actions" data-editor-app-actions>
      <NoteTypeToggle
        noteType={store.noteType}
        setNoteType={(type) => {
          store.noteType = type
        }}
      />
      <HashtagPicker store={store} />
      <UploadMenu store={store} />
    </div>
  )
})

interface NoteTypeToggleProps {
  noteType?: NoteType
  setNoteType: (type: NoteType) => void
}

/** Says whether a short note is being written or a note, and changes it. */
export function NoteTypeToggle({ noteType = NoteType.QUENZO, setNoteType }: NoteTypeToggleProps) {
  const correct = useEffectEvent(() => setNoteType(NoteType.QUENZO))
  useEffect(() => {
    // Editors write no to-dos, and the service has none.
    if (noteType === NoteType.TODO) correct()
  }, [noteType])

  const isNote = noteType === NoteType.NOTE
  return (
    <IconButton
      icon={<IconlyFlatIcon name={isNote ? 'document' : 'lightning'} width={18} />}
      containerSize={32}
      classNames={{ base: 'note-type-toggle' }}
      data-type={isNote ? 'note' : 'quenzo'}
      tooltip={isNote ? 'note' : 'quenzo'}
      onClick={() => setNoteType(isNote ? NoteType.QUENZO : NoteType.NOTE)}
    />
  )
}
