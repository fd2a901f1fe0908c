import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { closeNoteMenu, noteMenu, openNoteMenu } from '../../notes/menu/noteMenu.ts'
import { clamp } from '../../platform/clamp.ts'
import { prefersReducedMotion } from '../../platform/prefersReducedMotion.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { liftedPlace, longPress } from './swipeGesture.ts'

interface LiftedCardProps {
  card: HTMLElement
  onClose: () => void
}

/** A copy of a card near the top of the screen, with the card's menu below it. */
export const LiftedCard = observer(function LiftedCard({ card, onClose }: LiftedCardProps) {
  const { t } = useTranslation()
  const copy = useRef<HTMLDivElement>(null)
  const [state, setState] = useState<'arming' | 'active' | 'closing'>('arming')
  const [source] = useState(() => card.getBoundingClientRect())
  const [place] = useState(() =>
    liftedPlace(source.height, window.visualViewport?.height ?? window.innerHeight),
  )
  const isMenuOpen = noteMenu.get().isOpen
  const finish = useEffectEvent(onClose)

  useEffect(() => {
    copy.current?.replaceChildren(card.cloneNode(true))
    copy.current?.querySelector('.swipe-actions')?.remove()
    // Not by `visibility`: the comment field that the menu opens in the card could not take the focus.
    card.style.opacity = '0'
    return () => {
      card.style.opacity = ''
    }
  }, [card])

  const isClosing = state === 'closing'
  useEffect(() => {
    if (isClosing) return
    const { overflow } = document.body.style
    document.body.style.overflow = 'hidden'
    const raise = () => setState((current) => (current === 'arming' ? 'active' : current))
    const frame = requestAnimationFrame(() => requestAnimationFrame(raise))
    const menu = setTimeout(() => {
      const x = clamp(source.left + source.width / 2, 24, window.innerWidth - 24)
      openNoteMenu({ x, y: place.menuTop }, card)
    }, longPress.menu)
    return () => {
      cancelAnimationFrame(frame)
      clearTimeout(menu)
      document.body.style.overflow = overflow
    }
  }, [isClosing, source, place, card])

  const wasOpen = useRef(false)
  useEffect(() => {
    if (wasOpen.current && !isMenuOpen) setState('closing')
    wasOpen.current = isMenuOpen
  }, [isMenuOpen])
  useEffect(() => {
    if (!isClosing) return
    const timer = setTimeout(() => finish(), prefersReducedMotion() ? 0 : longPress.close)
    return () => clearTimeout(timer)
  }, [isClosing])

  const isActive = state === 'active'
  return createPortal(
    <>
      <button
        type="button"
        className="lifted-card-backdrop"
        data-closing={isClosing || undefined}
        aria-label={t('close')}
        onPointerDown={() => {
          closeNoteMenu()
          setState('closing')
        }}
      />
      <div
        ref={copy}
        inert
        className="lifted-card"
        data-state={state}
        style={{
          left: source.left,
          width: source.width,
          top: isActive ? place.top : source.top,
          height: isActive ? place.height : source.height,
        }}
      />
    </>,
    document.body,
  )
})
