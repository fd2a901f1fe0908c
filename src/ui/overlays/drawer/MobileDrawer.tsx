import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { OverlayDepth } from '../../controls/back/OverlayDepth.tsx'
import { useOverlayBack } from '../../controls/back/useOverlayBack.ts'
import type { AnimatedNumber } from '../motion/AnimatedNumber.ts'
import { useFollower } from '../motion/useAnimatedNumber.ts'
import { dimmedByDrawer, movedByDrawer } from './movedByDrawer.ts'
import { useModalFocus } from './useModalFocus.ts'

interface MobileDrawerProps {
  open: boolean
  /** A finger holds it. */
  dragging: boolean
  /** How far it is in sight, in pixels: see `useDrawerSwipe`. */
  offset: AnimatedNumber
  onChange: (open: boolean) => void
  children: ReactNode
}

/** Holds the sidebar on phones: slides in from the left and moves the page aside. */
export function MobileDrawer({ open, dragging, offset, onChange, children }: MobileDrawerProps) {
  const { t } = useTranslation()
  const layer = useRef<HTMLDivElement>(null)
  const isHidden = !open && !dragging
  useModalFocus(layer, open)

  const isOnTop = useOverlayBack(open, () => onChange(false))
  const closeByKey = useEffectEvent((event: KeyboardEvent) => {
    if (event.key === 'Escape' && isOnTop()) onChange(false)
  })
  useEffect(() => {
    if (!open) return
    const onKey = (event: KeyboardEvent) => closeByKey(event)
    document.addEventListener('keydown', onKey)
    return () => document.removeEventListener('keydown', onKey)
  }, [open])

  return (
    <div ref={layer} className="mobile-drawer-layer" inert={isHidden} aria-hidden={isHidden}>
      <button
        ref={useFollower(offset, dimmedByDrawer)}
        type="button"
        data-drawer-scrim
        className="mobile-drawer-scrim"
        aria-label={t('close')}
        onClick={() => onChange(false)}
      />
      <div
        ref={useFollower(offset, movedByDrawer)}
        role="dialog"
        aria-modal={open}
        aria-label={t('sidebar-customization')}
        tabIndex={-1}
        data-mobile-sidebar
        className="mobile-drawer"
      >
        <OverlayDepth>{children}</OverlayDepth>
      </div>
    </div>
  )
}
