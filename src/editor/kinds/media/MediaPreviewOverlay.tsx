import { type PlateEditor, useEditorRef } from 'platejs/react'
import { type PointerEvent, useRef, useState, type WheelEvent } from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { mediaQuery, touchScreen } from '../../../platform/useMediaQuery.ts'
import '../../../markdown/photos/photoViewer.css'
import { formatPercent } from '../../../texts/formatPercent.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { BackAwareModal } from '../../../ui/controls/panels/Modal.tsx'
import { stopPropagation } from '../../../ui/controls/stopPropagation.ts'
import { EditorIcon, type EditorIconName } from '../../surface/EditorIcon.tsx'
import { focusNow } from '../../surface/renderNow.tsx'
import { closePreview, useMediaPreview } from './mediaPreview.ts'
import { previewFileName } from './previewFileName.ts'
import { maxScale, minScale, nextStep, panned, parseScale, previousStep } from './zoom.ts'

/** Enlarges the pictures of an editor. */
export function MediaPreviewOverlay() {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const preview = useMediaPreview(editor)
  return (
    <BackAwareModal
      isOpen={preview !== undefined}
      onOpenChange={() => leavePreview(editor)}
      size="full"
      hideCloseButton
      aria-label={t('preview')}
      data-media-preview={preview ? 'open' : 'closed'}
      classNames={{ wrapper: 'photo-viewer', base: 'photo-viewer-frame' }}
      finalFocus={editor.api.isReadOnly()}
      onContextMenu={stopPropagation}
    >
      {preview && (
        <OpenPreview
          pictures={preview.pictures}
          opened={preview.index}
          onClose={() => leavePreview(editor)}
        />
      )}
    </BackAwareModal>
  )
}

const isTouch = mediaQuery(touchScreen)

/** Selects the picture that was opened, whose toolbar then shows what else can be done with it. */
function leavePreview(editor: PlateEditor) {
  const picture = closePreview()
  if (!picture || editor.api.isReadOnly()) return
  // After the dialog has closed, which would take the focus back.
  setTimeout(() => {
    const path = editor.api.findPath(picture)
    if (path) editor.tf.select(path)
    // The on-screen keyboard would cover what somebody only looked at.
    if (!isTouch.matches()) focusNow(editor)
  })
}

const origin = { x: 0, y: 0 }

interface OpenPreviewProps {
  pictures: readonly string[]
  /** The index of the first picture to show. */
  opened: number
  onClose: () => void
}

function OpenPreview({ pictures, opened, onClose }: OpenPreviewProps) {
  const { t } = useTranslation()
  const [index, setIndex] = useState(opened)
  const [scale, setScale] = useState(1)
  const [offset, setOffset] = useState(origin)
  const picture = useRef<HTMLImageElement>(null)
  const wasDragged = useRef(false)
  const url = pictures[index]

  const zoom = (next: number) => {
    setScale(next)
    if (next <= 1) setOffset(origin)
  }
  const pan = (x: number, y: number) => {
    const box = picture.current?.getBoundingClientRect()
    if (!box || scale <= 1) return
    setOffset({
      x: offset.x + panned(x, box.left, box.right, window.innerWidth),
      y: offset.y + panned(y, box.top, box.bottom, window.innerHeight),
    })
  }
  const drag = ({ buttons, movementX, movementY }: PointerEvent) => {
    if (buttons === 0 || scale <= 1) return
    wasDragged.current = true
    pan(movementX, movementY)
  }
  const click = () => {
    if (!wasDragged.current) zoom(scale <= 1 ? nextStep(scale) : previousStep(scale))
  }
  const button = (icon: EditorIconName, label: string, isDisabled: boolean, onClick: () => void) => (
    <button type="button" aria-label={t(label)} disabled={isDisabled} onClick={onClick}>
      <EditorIcon name={icon} width={18} />
    </button>
  )
  return (
    // biome-ignore lint/a11y: the close button and Escape do the same by keyboard
    <div
      className="media-preview"
      onClick={({ target, currentTarget }) => target === currentTarget && onClose()}
      onWheel={({ deltaX, deltaY }: WheelEvent) => pan(-deltaX / 4, -deltaY / 4)}
    >
      {/* biome-ignore lint/a11y: the buttons below zoom by keyboard */}
      <img
        ref={picture}
        src={url}
        alt=""
        draggable={false}
        referrerPolicy="no-referrer"
        data-enlarged={scale > 1 || undefined}
        style={{ transform: `scale(${scale}) translate(${offset.x / scale}px, ${offset.y / scale}px)` }}
        onPointerDown={() => {
          wasDragged.current = false
        }}
        onPointerMove={drag}
        onClick={click}
      />
      <div className="media-preview-bar" role="toolbar" aria-label={t('preview')}>
        {button('arrow-left', 'previous-page', index === 0, () => setIndex(index - 1))}
        <span>{index + 1}</span>
        {button('arrow-right', 'next-page', index === pictures.length - 1, () => setIndex(index + 1))}
        {button('zoom-out', 'zoom-out', scale <= minScale, () => zoom(previousStep(scale)))}
        <ScaleField key={scale} scale={scale} onChange={zoom} />
        {button('zoom-in', 'zoom-in', scale >= maxScale, () => zoom(nextStep(scale)))}
        {url && <DownloadLink url={url} />}
        {button('close', 'close', false, onClose)}
      </div>
    </div>
  )
}

interface ScaleFieldProps {
  scale: number
  onChange: (scale: number) => void
}

/** The scale in percent. A click lets the user type another one. */
function ScaleField({ scale, onChange }: ScaleFieldProps) {
  const { t } = useTranslation()
  const [isEditing, setEditing] = useState(false)
  const percent = Math.round(scale * 100)
  if (!isEditing) {
    return (
      <button
        type="button"
        aria-label={`${t('zoom')} ${formatPercent(percent)}`}
        onClick={() => setEditing(true)}
      >
        {formatPercent(percent)}
      </button>
    )
  }
  return (
    <input
      ref={(field) => {
        field?.focus()
        field?.select()
      }}
      inputMode="numeric"
      aria-label={t('zoom')}
      defaultValue={percent}
      onBlur={() => setEditing(false)}
      onKeyDown={(event) => {
        if (event.key !== 'Enter' || isForInputMethod(event.nativeEvent)) return
        event.preventDefault()
        onChange(parseScale(event.currentTarget.value) ?? scale)
        setEditing(false)
      }}
    />
  )
}

/** A picture of another host opens in a new tab: browsers only download from the page's own, and would leave it. */
function DownloadLink({ url }: { url: string }) {
  const { t } = useTranslation()
  const isOwn = new URL(url).origin === window.location.origin || /^(?:blob|data):/.test(url)
  return (
    <a
      href={url}
      download={previewFileName(url)}
      target={isOwn ? undefined : '_blank'}
      rel="noopener noreferrer"
      aria-label={t('download')}
    >
      <EditorIcon name="download" width={18} />
    </a>
  )
}
