import { type ReactNode, type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { createPortal } from 'react-dom'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { OverlayDepth, useOverlayBack } from '../../ui/controls/back/useOverlayBack.tsx'
import { classes } from '../../ui/controls/classes.ts'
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
}

/** Shows an editor over the page. While inactive, it does not affect the layout of its children. */
export function EditorOverlay(props: EditorOverlayProps) {
  const { active, children, className, portal = false, presentation = 'fullscreen' } = props
  const { label, onDismiss, onKeyDown } = props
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

/** Calls back for keys that nothing inside or above the overlay has handled. */
function useOverlayKeys(
  isOpen: boolean,
  isTopmost: () => boolean,
  onKeyDown: (event: KeyboardEvent) => void,
) {
  const handle = useEffectEvent((event: KeyboardEvent) => {
    if (!event.defaultPrevented && !isForInputMethod(event) && isTopmost()) onKeyDown(event)
  })
  useEffect(() => {
    if (!isOpen) return
    const listener = (event: KeyboardEvent) => handle(event)
    document.addEventListener('keydown', listener)
    return () => document.removeEventListener('keydown', listener)
  }, [isOpen])
}

/** Makes the rest of the page inert, so that Tab stays inside the overlay, and restores the focus afterwards. */
function useModal(overlay: RefObject<HTMLElement | null>, isOpen: boolean) {
  useLayoutEffect(() => {
    const own = overlay.current
    if (!isOpen || !own) return
    const before = document.activeElement
    const covered = coveredBy(own)
    for (const element of covered) element.inert = true
    if (!own.contains(document.activeElement)) own.focus({ preventScroll: true })

    return () => {
      for (const element of covered) element.inert = false
      const isLost = document.activeElement === document.body || own.contains(document.activeElement)
      if (isLost && before instanceof HTMLElement) before.focus({ preventScroll: true })
    }
  }, [overlay, isOpen])
}

/** Everything on the page but the overlay and its ancestors. */
function coveredBy(overlay: HTMLElement): HTMLElement[] {
  const covered: HTMLElement[] = []
  for (
    let inner: Element = overlay;
    inner.parentElement && inner !== document.body;
    inner = inner.parentElement
  ) {
    for (const sibling of inner.parentElement.children) {
      const isOwn = sibling === inner || isLiveRegion(sibling)
      if (!isOwn && sibling instanceof HTMLElement && !sibling.inert) covered.push(sibling)
    }
  }
  return covered
}

/** Toasts lie above every overlay and must stay announced and clickable. */
const isLiveRegion = (element: Element) => element.matches('[aria-live]')
