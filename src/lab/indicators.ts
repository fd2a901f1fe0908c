import { physicalSpring, springEasing } from '../ui/overlays/motion/motionTransition.ts'

type Corners = readonly [topLeft: number, topRight: number, bottomRight: number, bottomLeft: number]

interface IndicatorVariant {
  /** The added length for each place on the way, and its limit. */
  stretch: number
  cap: number
  /** The scale across the way. */
  squeeze: number
  /** In degrees. */
  skew: number
  forward: Corners
  back: Corners
}

export interface IndicatorKind {
  axis: 'x' | 'y'
  /** Pixels from one place to the next. */
  pitch: number
  radius: number
  spring: ReturnType<typeof physicalSpring>
  /** The moment of the longest stretch, from 0 to 1. */
  peak: number
  variants: readonly IndicatorVariant[]
}

export const sidebarIndicator: IndicatorKind = {
  axis: 'y',
  pitch: 44,
  radius: 12,
  spring: physicalSpring(430, 48, 0.7),
  peak: 0.46,
  variants: [
    {
      stretch: 0.065,
      cap: 0.16,
      squeeze: 0.982,
      skew: -2.1,
      forward: [11, 13, 18, 15],
      back: [17, 14, 11, 13],
    },
    {
      stretch: 0.075,
      cap: 0.18,
      squeeze: 0.974,
      skew: 2.6,
      forward: [13, 10, 16, 20],
      back: [19, 16, 10, 12],
    },
    {
      stretch: 0.055,
      cap: 0.14,
      squeeze: 0.987,
      skew: -1.6,
      forward: [10, 14, 20, 14],
      back: [15, 20, 13, 10],
    },
    {
      stretch: 0.07,
      cap: 0.17,
      squeeze: 0.978,
      skew: 1.8,
      forward: [14, 11, 19, 16],
      back: [16, 18, 10, 14],
    },
  ],
}

export const bottomBarIndicator: IndicatorKind = {
  axis: 'x',
  pitch: 66,
  radius: 18,
  spring: physicalSpring(450, 50, 0.68),
  peak: 0.45,
  variants: [
    {
      stretch: 0.085,
      cap: 0.24,
      squeeze: 0.97,
      skew: -2.2,
      forward: [17, 24, 20, 15],
      back: [24, 17, 15, 20],
    },
    { stretch: 0.1, cap: 0.28, squeeze: 1.025, skew: 2.7, forward: [20, 22, 15, 19], back: [22, 19, 20, 15] },
    { stretch: 0.07, cap: 0.2, squeeze: 0.982, skew: 1.6, forward: [16, 25, 18, 16], back: [25, 16, 16, 18] },
    {
      stretch: 0.09,
      cap: 0.25,
      squeeze: 1.015,
      skew: -1.8,
      forward: [19, 23, 22, 14],
      back: [23, 19, 14, 22],
    },
  ],
}

/** Never the same variant twice in a row. */
export const nextVariant = (variant: number, random = Math.random()) =>
  (variant + 1 + Math.floor(random * 3)) % 4

export const placeOf = ({ axis, pitch }: IndicatorKind, index: number) =>
  axis === 'x' ? `${index * pitch}px 0` : `0 ${index * pitch}px`

interface Way {
  from: number
  to: number
  variant: number
}

const stretching = { duration: 340, easing: 'cubic-bezier(0.42, 0, 0.2, 1)' }
const settling = { duration: 340, easing: 'cubic-bezier(0.23, 1, 0.32, 1)' }

/** Lets an indicator flow from one place to another. */
export function flow(element: HTMLElement, kind: IndicatorKind, { from, to, variant }: Way): Animation[] {
  const { axis, radius, spring, peak, variants } = kind
  const chosen = variants[variant]
  if (!chosen) return []
  const { stretch, cap, squeeze, skew, forward, back } = chosen
  const isForward = to >= from
  const long = 1 + Math.min(Math.abs(to - from) * stretch, cap)
  const lean = isForward ? skew : -skew
  const across = (scale: number, degrees: number) =>
    axis === 'x' ? `scaleY(${scale}) skewY(${degrees}deg)` : `scaleX(${scale}) skewX(${degrees}deg)`
  const round = `${radius}px`
  const corners = (isForward ? forward : back).map((corner) => `${corner}px`).join(' ')
  const offset = [0, peak, 1]
  element.style.transformOrigin =
    { x: ['left', 'right'], y: ['top', 'bottom'] }[axis][isForward ? 0 : 1] ?? ''
  return [
    element.animate(
      { translate: [placeOf(kind, from), placeOf(kind, to)] },
      { duration: spring.duration * 1000, easing: springEasing(spring) },
    ),
    element.animate({ scale: ['1 1', axis === 'x' ? `${long} 1` : `1 ${long}`, '1 1'], offset }, stretching),
    element.animate({ transform: [across(1, 0), across(squeeze, lean), across(1, 0)], offset }, settling),
    element.animate({ borderRadius: [round, corners, round] }, settling),
  ]
}
