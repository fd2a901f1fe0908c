import type { TElement } from 'platejs'
import { type PlateEditor, useEditorRef } from 'platejs/react'
import { type PointerEvent, use, useEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { mediaQuery, useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { followPointer } from '../../../ui/gestures/followPointer.ts'
import type { Media } from '../../document/document.ts'
import { EditorHostContext } from '../../tools/toolbar/EditorHostContext.ts'
import { isMedia } from './isMedia.ts'
import { useSelectedMedia } from './MediaToolbar.tsx'
import { resizedWidth } from './resizedWidth.ts'

const isTouch = mediaQuery('(hover: none)')

const resizable = ['img', 'video', 'media_embed']

/** The handles and the cover button of the medium under the pointer, or else of the selected one. */
export function MediaSizeTools() {
  const editor = useEditorRef()
  const hovered = useHoveredFrame(editor)
  const selected = useSelectedMedia(editor)
  const isWide = useMediaQuery(wideScreen)
  const frame = hovered ?? (selected && editor.api.toDOMNode(selected)?.querySelector('.media-frame'))
  const media = frame ? mediaOf(editor, frame) : undefined
  if (!frame || !media) return null
  return createPortal(
    <>
      {isWide && resizable.includes(media.type) && <ResizeHandles editor={editor} frame={frame} />}
      {media.type === 'img' && <CoverButton url={media.url} />}
    </>,
    frame,
  )
}

function mediaOf(editor: PlateEditor, frame: Element): Media | undefined {
  const element = editor.api.toSlateNode(frame)
  return element && isElement(element) && isMedia(element) ? element : undefined
}

const isElement = (node: object): node is TElement => 'children' in node && 'type' in node

/** The frame of the medium under the pointer. It stays during a drag that leaves it. */
function useHoveredFrame(editor: PlateEditor): Element | undefined {
  const [frame, setFrame] = useState<Element>()
  useEffect(() => {
    // The cover button would appear below a finger, whose tap would then press it.
    if (isTouch.matches()) return
    const surface = editor.api.toDOMNode(editor)
    const follow = ({ target, buttons }: MouseEvent) => {
      if (buttons !== 0) return
      setFrame((target instanceof Element && target.closest('.media-frame')) || undefined)
    }
    const leave = () => setFrame(undefined)
    // The pointer may have been there before these tools: they load later, and come when reading turns into editing.
    setFrame(surface?.querySelector('.media-frame:hover') ?? undefined)
    surface?.addEventListener('mouseover', follow)
    surface?.addEventListener('mouseleave', leave)
    return () => {
      surface?.removeEventListener('mouseover', follow)
      surface?.removeEventListener('mouseleave', leave)
    }
  }, [editor])
  return frame?.isConnected ? frame : undefined
}

interface ResizeHandlesProps {
  editor: PlateEditor
  frame: Element
}

function ResizeHandles({ editor, frame }: ResizeHandlesProps) {
  const start = (event: PointerEvent<HTMLElement>, side: 'left' | 'right') => {
    event.preventDefault()
    event.stopPropagation()
    const handle: HTMLElement = event.currentTarget
    const figure = handle.closest<HTMLElement>('figure')
    // Each change of the medium replaces its element.
    const media = mediaOf(editor, frame)
    const maximum = figure?.parentElement?.offsetWidth
    if (!figure || !maximum || !media) return
    // A small picture is narrower than its figure.
    const { offsetWidth: width } = handle.parentElement ?? figure
    const drag = { side, align: media.align, from: event.clientX, width, maximum }
    const widthAt = ({ clientX }: { clientX: number }) => resizedWidth(drag, clientX)
    const before = figure.style.width
    figure.dataset.resizing = 'true'
    const finish = (width?: number) => {
      delete figure.dataset.resizing
      // React sets the style only if the element changes.
      figure.style.width = before
      if (width !== undefined && width !== drag.width) editor.tf.setNodes({ width }, { at: media })
    }
    followPointer(handle, event, {
      onMove(move) {
        figure.style.width = `${widthAt(move)}px`
      },
      onEnd: (release) => finish(widthAt(release)),
      onCancel: () => finish(),
    })
  }
  return (['left', 'right'] as const).map((side) => (
    <span
      key={side}
      className="media-handle"
      data-side={side}
      onPointerDown={(event) => start(event, side)}
    />
  ))
}

/** Makes a picture stand for the note in lists. */
function CoverButton({ url }: { url: string }) {
  const { t } = useTranslation()
  const { coverImageUrl, setCoverImage } = use(EditorHostContext) ?? {}
  if (!setCoverImage || !url || url === coverImageUrl) return null
  const choose = () =>
    setCoverImage(url).catch((error) => {
      console.error('Failed to set the cover:', error)
      RootStore.Get(ToastPlugin).error(t('operation-failed'))
    })
  return (
    <button
      type="button"
      className="media-cover"
      // Keeps the selection in the text.
      onPointerDown={(event) => event.preventDefault()}
      onMouseDown={(event) => event.preventDefault()}
      onClick={(event) => {
        event.stopPropagation()
        void choose()
      }}
    >
      {t('set-as-cover')}
    </button>
  )
}
