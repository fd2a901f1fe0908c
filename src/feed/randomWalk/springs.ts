import { physicalSpring, type Spring, springEasing } from '../../ui/overlays/motion/motionTransition.ts'

/** The springs of the walk. */
export const springs = {
  card: physicalSpring(240, 24),
  sideCard: physicalSpring(260, 28),
  floatingCard: physicalSpring(175, 24, 0.82),
  reader: physicalSpring(210, 25),
}

/** A spring as the timing of a browser animation. */
export const timingOf = (spring: Spring) => ({
  duration: spring.duration * 1000,
  easing: easingOf(spring),
})

const easings = new Map<Spring, string>()

function easingOf(spring: Spring): string {
  const easing = easings.get(spring) ?? springEasing(spring)
  easings.set(spring, easing)
  return easing
}
