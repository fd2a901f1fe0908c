import type { Spring, Tween } from './motionTransition.ts'
import { springWay } from './springWay.ts'

const curveOf = (spring: Spring) =>
  `linear(${springWay({ ...spring, velocity: 0 })
    .map((place) => Number(place.toFixed(3)))
    .join(', ')})`

/** A shared movement for an element whose stylesheet says what changes. Browsers without such curves keep its own. */
export const transitionStyle = (transition: Spring | Tween) => ({
  transitionDuration: `${transition.duration}s`,
  transitionTimingFunction: 'easing' in transition ? transition.easing : curveOf(transition),
})
