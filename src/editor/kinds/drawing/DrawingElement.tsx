import './drawingElements.css'
import { useReadOnly } from 'platejs/react'
import { NoteImage } from '../../../markdown/elements/MarkdownImage.tsx'
import { safeMediaUrl } from '../../../markdown/render/safeUrl.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import type { Drawing } from '../../document/document.ts'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { useIsSelected } from '../../surface/selectedVoids.ts'
import { useSelectedKey } from '../../surface/useSelectedKey.ts'
import { openDrawing } from './openDrawing.tsx'

/** A drawing by hand. A click or Enter opens it for changes. */
export function DrawingElement({ editor, attributes, element, children }: ElementProps<Drawing>) {
  const { t } = useTranslation()
  const isReadOnly = useReadOnly()
  const isSelected = useIsSelected(editor, element)
  const src = safeMediaUrl(element.src ?? null)
  const open = () => openDrawing(editor, element)
  useSelectedKey(editor, isSelected && !isReadOnly, 'Enter', open)
  const picture = src ? (
    <NoteImage
      src={src}
      alt={t('drawing')}
      className={element.photos ? undefined : 'drawing-image'}
      draggable={false}
    />
  ) : (
    <>
      <EditorIcon name="drawing" width={20} />
      {t(isReadOnly ? 'drawing' : 'start-drawing')}
    </>
  )
  const look = src ? 'drawing-picture' : 'media-pick'
  return (
    <div {...attributes}>
      <div
        contentEditable={false}
        className="media media-placeholder"
        data-selected={isSelected || undefined}
      >
        {isReadOnly ? (
          <div className={look}>{picture}</div>
        ) : (
          <button type="button" className={look} aria-label={src && t('edit-drawing')} onClick={open}>
            {picture}
          </button>
        )}
      </div>
      {children}
    </div>
  )
}
