import { useReducedMotionSnapshot } from '../../../../ui/icons/useReducedMotionSnapshot.ts'
import { motionTransition } from '../../../../ui/overlays/motion/motionTransition.ts'
import { transitionStyle } from '../../../../ui/overlays/motion/transitionStyle.ts'

/** Pixels from one entry to the next. */
const pitch = 42

/** Marks the entry whose page is on screen, and glides to the next one. */
export function ActivePill({ place }: { place: number }) {
  const reducedMotion = useReducedMotionSnapshot()
  return (
    <li
      aria-hidden="true"
      className="sidebar-pill"
      style={{
        translate: `0 ${place * pitch}px`,
        ...transitionStyle(motionTransition('responsive', { reducedMotion })),
      }}
    />
  )
}
