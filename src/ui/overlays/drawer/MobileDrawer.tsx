import { type ReactNode, type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { OverlayDepth } from '../../controls/back/OverlayDepth.tsx'
import { useOverlayBack } from '../../controls/back/useOverlayBack.ts'
import type { AnimatedNumber } from '../motion/AnimatedNumber.ts'
import { useFollower } from '../motion/useAnimatedNumber.ts'
import { dimmedByDrawer, movedByDrawer } from './movedByDrawer.ts'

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

/**
 * Brings the keyboard into a layer that lies over its siblings, and back afterwards. Those siblings are inert
 * meanwhile, or the Tab key would wander off into what nobody sees.
 */
function useModalFocus(layer: RefObject<HTMLElement | null>, isOpen: boolean) {
  useLayoutEffect(() => {
    if (!isOpen || !layer.current) return
    const before = document.activeElement
    const own = layer.current
    const covered = [...(own.parentElement?.children ?? [])].filter(
      (sibling): sibling is HTMLElement =>
        sibling instanceof HTMLElement && sibling !== own && !sibling.inert,
    )
    for (const sibling of covered) sibling.inert = true
    own.querySelector<HTMLElement>('[role="dialog"]')?.focus({ preventScroll: true })

    return () => {
      const isStillInside = own.contains(document.activeElement) || document.activeElement === document.body
      for (const sibling of covered) sibling.inert = false
      if (isStillInside && before instanceof HTMLElement) before.focus({ preventScroll: true })
    }
  }, [layer, isOpen])
}
