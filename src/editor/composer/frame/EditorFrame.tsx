import { observer } from 'mobx-react-lite'
import { type DragEvent, type ReactNode, useRef } from 'react'
import { useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import { EditorOverlay } from '../../EditorOverlay.tsx'
import { SendButton } from '../controls/SendButton.tsx'
import type { EditorStore } from '../EditorStore.ts'
import type { ComposerPlace } from '../QuenzoEditorProps.ts'
import { ActionRow } from './ActionRow.tsx'
import { FrameHeader } from './FrameHeader.tsx'
import { type FrameShape, frameShape } from './frameShape.ts'
import { hideKeyboardOnScroll } from './hideKeyboardOnScroll.ts'
import { SheetHandle } from './SheetHandle.tsx'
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
