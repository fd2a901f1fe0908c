import { type MouseEventHandler, type ReactNode, useRef } from 'react'
import { createPortal } from 'react-dom'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useModal, useOverlayKeys } from '../../../ui/controls/back/useModal.ts'
import { OverlayDepth, useOverlayBack } from '../../../ui/controls/back/useOverlayBack.tsx'
import { classes } from '../../../ui/controls/classes.ts'
import './EditorOverlay.css'

interface EditorOverlayProps {
  active: boolean
  children: ReactNode
  className?: string
  /** Renders the open overlay into the body, where no ancestor can clip it. */
  portal?: boolean
  presentation?: 'fullscreen' | 'dialog'
  /** The accessible name of the dialog. */
  label?: string
  onDismiss?: () => void
  /** Keys other than Escape that nothing inside or above the overlay has handled. */
  onKeyDown?: (event: KeyboardEvent) => void
  onClickCapture?: MouseEventHandler
}

/** Shows an editor over the page. While inactive, it does not affect the layout of its children. */
export function EditorOverlay(props: EditorOverlayProps) {
  const { active, children, className, portal = false, presentation = 'fullscreen' } = props
  const { label, onDismiss, onKeyDown, onClickCapture } = props
  const { t } = useTranslation()
  const overlayRef = useRef<HTMLDivElement>(null)
  const isTopmost = useOverlayBack(active && onDismiss !== undefined, () => onDismiss?.())
  useModal(overlayRef, active)
  useOverlayKeys(active, isTopmost, (event) => {
    if (event.key === 'Escape') onDismiss?.()
    else onKeyDown?.(event)
  })

  const overlay = (
    <div
      ref={overlayRef}
      className={classes('editor-overlay', className)}
      data-fullscreen-editor={active || undefined}
      data-editor-presentation={active ? presentation : 'inline'}
      onClickCapture={onClickCapture}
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
        {/* Inline, it lies above no menu of the page. */}
        <OverlayDepth by={active ? 1 : 0}>{children}</OverlayDepth>
      </div>
    </div>
  )
  return portal && active ? createPortal(overlay, document.body) : overlay
}
