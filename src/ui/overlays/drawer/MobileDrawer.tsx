import { type ReactNode, type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { inlineSign } from '../../../platform/inlinePosition.ts'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { OverlayDepth, useOverlayBack } from '../../controls/back/useOverlayBack.tsx'
import { type AnimatedNumber, type StyleOf, useAnimatedStyle } from '../motion/AnimatedNumber.ts'

interface MobileDrawerProps {
  open: boolean
  /** The drawer follows a finger. */
  dragging: boolean
  /** The visible width in pixels, from `useDrawerSwipe`. */
  offset: AnimatedNumber
  onChange: (open: boolean) => void
  children: ReactNode
}

/** Contains the sidebar on phones. It slides in from the side where lines begin, and pushes the page aside. */
export function MobileDrawer({ open, dragging, offset, onChange, children }: MobileDrawerProps) {
  const { t } = useTranslation()
  const layer = useRef<HTMLDivElement>(null)
  const isHidden = !open && !dragging
  useModalFocus(layer, open)

  const isOnTop = useOverlayBack(open, () => onChange(false))
  const closeByKey = useEffectEvent((event: KeyboardEvent) => {
    if (event.key === 'Escape' && !isForInputMethod(event) && isOnTop()) onChange(false)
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
        ref={useAnimatedStyle(offset, scrimOpacity)}
        type="button"
        data-drawer-scrim
        className="mobile-drawer-scrim"
        aria-label={t('close')}
        onClick={() => onChange(false)}
      />
      <div
        ref={useAnimatedStyle(offset, drawerTransform)}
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

/** Moves the focus into a layer while it is open. Its siblings are inert meanwhile, so that Tab stays inside. */
function useModalFocus(layer: RefObject<HTMLElement | null>, isOpen: boolean) {
  useLayoutEffect(() => {
    if (!isOpen || !layer.current) return
    const previousFocus = document.activeElement
    const own = layer.current
    const siblings = [...(own.parentElement?.children ?? [])].filter(
      (sibling): sibling is HTMLElement =>
        sibling instanceof HTMLElement && sibling !== own && !sibling.inert,
    )
    for (const sibling of siblings) sibling.inert = true
    own.querySelector<HTMLElement>('[role="dialog"]')?.focus({ preventScroll: true })

    return () => {
      const isFocusInside = own.contains(document.activeElement) || document.activeElement === document.body
      for (const sibling of siblings) sibling.inert = false
      if (isFocusInside && previousFocus instanceof HTMLElement) previousFocus.focus({ preventScroll: true })
    }
  }, [layer, isOpen])
}

/** For the drawer and the page beside it. "none" while closed: a transform would break `position: fixed` inside. */
export const drawerTransform: StyleOf = (offset) => ({
  transform: offset === 0 ? 'none' : `translateX(${offset * inlineSign()}px)`,
})

const scrimOpacity: StyleOf = (offset) => ({ opacity: `${Math.min(offset / 320, 1) * 0.18}` })
