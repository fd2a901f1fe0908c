import { useId } from 'react'
import { prefersReducedMotion } from '../platform/prefersReducedMotion.ts'
import { motionTransition, transitionStyle } from '../ui/overlays/motion/motionTransition.ts'

/** The spring of all demos, as inline style. At once under reduced motion. */
export function liquidStyle(delay = 0) {
  const reducedMotion = prefersReducedMotion()
  return {
    ...transitionStyle(motionTransition('responsive', { duration: 0.5, bounce: 0.2, reducedMotion })),
    transitionDelay: reducedMotion ? '0s' : `${delay}s`,
  }
}

/** A circle that moves and grows by its transform, as not all browsers animate its attributes. */
export const circleStyle = (x: number, y: number, scale: number, delay?: number) => ({
  ...liquidStyle(delay),
  transform: `translate(${x}px, ${y}px) scale(${scale})`,
})

/** For `url(#…)`, which a colon would end. */
export const useFilterId = (prefix: string) => prefix + useId().replaceAll(':', '')
