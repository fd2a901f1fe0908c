import { observer } from 'mobx-react-lite'
import {
  type DragEvent,
  type MouseEvent,
  type ReactNode,
  type RefObject,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react'
import { takeDroppedFiles } from '../../attachments/uploads/takeDroppedFiles.ts'
import { EditorOverlay } from '../../editor/surface/overlay/EditorOverlay.tsx'
import { type EditorHost, EditorHostContext } from '../../editor/tools/toolbar/EditorHostContext.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { isAiOn } from '../../stores/user/userSettings.ts'
import { translations } from '../../texts/translations.ts'
import { useOverlayKeys } from '../../ui/controls/back/useModal.ts'
import { useOverlayBack } from '../../ui/controls/back/useOverlayBack.tsx'
import { MobileSheetHandle } from '../../ui/overlays/sheet/MobileSheetHandle.tsx'
import { compactSheetHeight } from '../../ui/overlays/sheet/sheetRelease.ts'
import { sheetSafeTop } from '../../ui/overlays/sheet/sheetSurface.ts'
import { ComposerActions } from '../controls/ComposerActions.tsx'
import { SendButton } from '../controls/SendButton.tsx'
import { recordVoiceNote } from '../controls/UploadMenu.tsx'
import type { EditorStore } from '../EditorStore.ts'
import type { ComposerFrameProps } from '../QuenzoEditorProps.ts'
import { FullscreenToggleButton } from './FullscreenToggleButton.tsx'
import { type FrameShape, frameShape } from './frameShape.ts'
import { hideKeyboardOnScroll } from './hideKeyboardOnScroll.ts'

interface EditorFrameProps extends ComposerFrameProps {
  store: EditorStore
  /** Above the text. */
  notice?: ReactNode
  children: (shape: FrameShape) => ReactNode
}

/** The frame around the text of a composer: its layout, header and actions. */
export const EditorFrame = observer(function EditorFrame(frame: EditorFrameProps) {
  const { store, notice, children, ...props } = frame
  const { readOnly = false, hiddenToolbar = false, fullscreen, isInDialog = false, afterContent } = props
  const {
    showTopToolbar = false,
    onFullscreenChange,
    onDismiss,
    onEnterEdit,
    topActions,
    documentMenuActions,
    coverImage,
  } = props
  const isWide = useMediaQuery(wideScreen)
  const { mode, isFullscreen } = store
  const shape = frameShape({ mode, isWide, isInDialog, fullscreen, isFullscreen, showTopToolbar })
  const { kind, isFull, isDocument } = shape
  const data = dataAttributes(shape)
  const surface = useRef<HTMLDivElement>(null)
  const [toolbarPortal, setToolbarPortal] = useState<HTMLElement | null>(null)
  const [mobileToolbarPortal, setMobileToolbarPortal] = useState<HTMLElement | null>(null)
  useSheetHeight(surface, kind === 'sheet' && !isDocument)
  // Not when the recording button mounts: full screen mounts it again.
  const recordAtOnce = useEffectEvent(() => {
    if (props.autoStartAudio) recordVoiceNote(store)
  })
  useEffect(() => recordAtOnce(), [])

  const setFullscreen = (next: boolean) => {
    // People who ask for more room want to write. On phones, the focus would open the keyboard.
    if (next && isWide && !readOnly) store.focus()
    if (fullscreen === undefined) store.setFullscreen(next)
    onFullscreenChange?.(next)
  }
  // A document is in full screen from the start, and Back closes it.
  const isFullSheet = kind === 'sheet' && isFull && !isDocument
  const isTopmost = useOverlayBack(isFullSheet, () => setFullscreen(false))
  useOverlayKeys(isFullSheet, isTopmost, ({ key }) => key === 'Escape' && setFullscreen(false))
  /** The empty space below the text and between the buttons belongs to the text, as in any text field. */
  const handleClick = ({ target, currentTarget, clientY }: MouseEvent) => {
    const text = currentTarget.querySelector('[data-slate-editor]')
    if (readOnly || !text || !(target instanceof Element)) return
    const isSpace = target.contains(text) || target.matches('.composer-bar, .composer-actions')
    // Otherwise the click has ended the selection of words or blocks.
    const hasLostFocus = document.activeElement?.contains(currentTarget)
    if (isSpace && hasLostFocus && clientY > text.getBoundingClientRect().bottom)
      store.editorAdapter?.focus('end')
  }
  const handleDrop = (event: DragEvent) => {
    // The line between two blocks shows that they go into the text.
    const isForText = event.currentTarget.querySelector('.drop-line:not([hidden])')
    if (event.dataTransfer.files.length === 0 || readOnly || isForText) return
    event.preventDefault()
    event.stopPropagation()
    takeDroppedFiles(event.dataTransfer, (files) => store.addFiles(files))
  }
  const expanded = kind === 'page' && isWide
  const contained = kind !== 'card' && !expanded
  const hasBar = !readOnly && !expanded
  const actions = !readOnly && !hiddenToolbar && <ComposerActions store={store} />
  const host: EditorHost = {
    variant: mode === 'create' ? 'quenz' : 'note',
    expanded,
    contained,
    hasAi: isAiOn(),
    isLocked: store.isLocked,
    toolbarPortal,
    mobileToolbarPortal,
    fullscreenAction: (
      <>
        {/* A sheet is expanded by its handle. */}
        {kind !== 'sheet' && (
          <FullscreenToggleButton isFullscreen={isFull} onClick={() => setFullscreen(!isFull)} />
        )}
        {!expanded && topActions}
      </>
    ),
    documentActions: expanded && topActions,
    appActions: expanded && actions,
    documentMenuActions,
    ...coverImage,
    insertGeneratedImage: (image) => store.insertGeneratedImage(image),
    attachFiles(files) {
      store.uploadFiles(files)
      RootStore.Get(ToastPlugin).success(translations.t('files-attached-instead'))
    },
    onEnterEdit,
  }
  return (
    <EditorOverlay
      active={kind !== 'sheet' && fullscreen === undefined && isFull}
      onDismiss={() => setFullscreen(false)}
    >
      <div
        ref={surface}
        className="composer"
        {...data.surface}
        onClickCapture={handleClick}
        onDragOverCapture={(event) => event.dataTransfer.types.includes('Files') && event.preventDefault()}
        onDropCapture={handleDrop}
      >
        {kind === 'sheet' && (
          <SheetHandle shape={shape} onFullscreenChange={setFullscreen} onDismiss={onDismiss} />
        )}
        <div ref={setToolbarPortal} className="composer-top" data-editor-top-toolbar />
        <div
          ref={isDocument && !isWide ? hideKeyboardOnScroll : undefined}
          className="composer-text"
          inert={host.isLocked}
          {...data.region}
        >
          <div data-editor-content>
            {notice}
            <EditorHostContext value={host}>{children(shape)}</EditorHostContext>
          </div>
          {afterContent}
        </div>
        {hasBar && (
          <div className="composer-bar" {...data.bar}>
            {actions}
            {contained && !isWide && <div ref={setMobileToolbarPortal} />}
            {/* The window became narrow while it was open, and there is no other way out. */}
            {kind === 'page' && <FullscreenToggleButton isFullscreen onClick={() => setFullscreen(false)} />}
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

/** Expands, collapses or dismisses the sheet. */
const SheetHandle = ({ shape, onFullscreenChange, onDismiss }: SheetHandleProps) => (
  <MobileSheetHandle
    expanded={shape.isFull}
    onExpandedChange={onFullscreenChange}
    onDismiss={onDismiss}
    expandedDragBehavior={onDismiss ? 'dismiss' : 'collapse'}
    handleClickBehavior={shape.isDocument ? 'dismiss' : 'toggle'}
  />
)

/** The data attributes by which dialogs, sheets and CSS find the parts of a composer. */
function dataAttributes({ kind, isFull, isDocument }: FrameShape) {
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

const minimumHeight = 136

/** Gives a collapsed sheet the height of its content. */
function useSheetHeight(surface: RefObject<HTMLElement | null>, isActive: boolean) {
  useEffect(() => {
    const sheet = surface.current
    const content = sheet?.querySelector('[data-editor-content]')
    if (!isActive || !sheet || !content) return
    const measure = () => {
      const maximum = Math.max(minimumHeight, Math.floor(sheet.offsetHeight - sheetSafeTop(sheet)))
      const height = compactSheetHeight(content.getBoundingClientRect().height, maximum)
      sheet.style.setProperty('--mobile-editor-compact-height', `${height}px`)
    }
    measure()
    // The on-screen keyboard changes the size of the sheet.
    const sizes = new ResizeObserver(measure)
    sizes.observe(content)
    sizes.observe(sheet)
    return () => {
      sizes.disconnect()
      sheet.style.removeProperty('--mobile-editor-compact-height')
    }
  }, [surface, isActive])
}
