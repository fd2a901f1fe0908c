import { type ReactNode, useRef } from 'react'
import { createPortal } from 'react-dom'
import { useTranslation } from '../texts/useTranslation.ts'
import { OverlayDepth } from '../ui/controls/back/OverlayDepth.tsx'
import { useOverlayBack } from '../ui/controls/back/useOverlayBack.ts'
import { classes } from '../ui/controls/classes.ts'
import { useLayerKeys } from './useLayerKeys.ts'
import { useModalLayer } from './useModalLayer.ts'
import './EditorOverlay.css'

interface EditorOverlayProps {
  active: boolean
  children: ReactNode
  className?: string
  /** Renders the open overlay into the page itself, away from whatever would clip it. */
  portal?: boolean
  presentation?: 'fullscreen' | 'dialog'
  /** Names what is being written or read. */
  label?: string
  onDismiss?: () => void
  /** Keys that mean the overlay, and nothing above or inside it. */
  onKeyDown?: (event: KeyboardEvent) => void
}

/** Lifts an editor over the page. While it is not active, its children stand in the page as if it were not there. */
export function EditorOverlay(props: EditorOverlayProps) {
  const { active, children, className, portal = false, presentation = 'fullscreen' } = props
  const { label, onDismiss, onKeyDown } = props
  const { t } = useTranslation()
  const layer = useRef<HTMLDivElement>(null)
  const isOwnKey = useOverlayBack(active && onDismiss !== undefined, () => onDismiss?.())
  useModalLayer(layer, active)
  useLayerKeys(active, isOwnKey, (event) => {
    if (event.key === 'Escape') onDismiss?.()
    else onKeyDown?.(event)
  })

  const overlay = (
    <div
      ref={layer}
      className={classes('editor-overlay', className)}
      data-fullscreen-editor={active || undefined}
      data-editor-presentation={active ? presentation : 'inline'}
      {...(active && { role: 'dialog', 'aria-modal': true, 'aria-label': label ?? t('note'), tabIndex: -1 })}
    >
      {active && onDismiss && (
        <button
          type="button"
          className="editor-overlay-backdrop"
          aria-label={t('close-editor')}
          onClick={onDismiss}
        />
      )}
      <div className="editor-overlay-content">
        <OverlayDepth>{children}</OverlayDepth>
      </div>
    </div>
  )
  return portal && active ? createPortal(overlay, document.body) : overlay
}
