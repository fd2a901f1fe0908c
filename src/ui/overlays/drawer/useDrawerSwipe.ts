import { useEffect, useEffectEvent, useState } from 'react'
import { useReducedMotionSnapshot } from '../../icons/useReducedMotionSnapshot.ts'
import type { AnimatedNumber } from '../motion/AnimatedNumber.ts'
import { motionTransition } from '../motion/motionTransition.ts'
import { useAnimatedNumber } from '../motion/useAnimatedNumber.ts'
import { drawerWidth } from './drawerSwipe.ts'
import { watchDrawerSwipe } from './watchDrawerSwipe.ts'

interface DrawerSwipeOptions {
  enabled: boolean
  open: boolean
  onChange: (open: boolean) => void
  /** How far the drawer is in sight, in pixels. */
  offset?: AnimatedNumber
  /** The selector of what is swiped, should it lie in a dialog. */
  surface?: string
}

const openOffset = () => drawerWidth(window.innerWidth)

/** Keeps the offset where `open` wants it, and lets a finger move it. */
export function useDrawerSwipe({
  enabled,
  open,
  onChange,
  offset: givenOffset,
  surface = '[data-mobile-sidebar]',
}: DrawerSwipeOptions): { dragging: boolean } {
  const [dragging, setDragging] = useState(false)
  const ownOffset = useAnimatedNumber()
  const offset = givenOffset ?? ownOffset
  const reducedMotion = useReducedMotionSnapshot()

  const moveTo = useEffectEvent((isOpen: boolean, velocity = 0) => {
    const target = isOpen ? openOffset() : 0
    void offset.animateTo(target, motionTransition('gesture', { velocity, reducedMotion }))
  })

  useEffect(() => {
    // A swipe that brought this state about has already set the drawer in motion, with the finger's speed.
    if (offset.destination !== (open ? openOffset() : 0)) moveTo(open)
    if (!open) return
    const fit = () => offset.set(openOffset())
    window.addEventListener('resize', fit)
    return () => window.removeEventListener('resize', fit)
  }, [open, offset])

  const isOpen = useEffectEvent(() => open)
  const ended = useEffectEvent((nextOpen: boolean, speed: number) => {
    moveTo(nextOpen, speed * 1000)
    if (nextOpen !== open) onChange(nextOpen)
  })
  useEffect(() => {
    if (enabled) return watchDrawerSwipe({ isOpen, surface, offset, dragged: setDragging, ended })
  }, [enabled, surface, offset])

  return { dragging }
}
