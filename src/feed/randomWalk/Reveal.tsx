import { useEffectEvent, useLayoutEffect, useRef } from 'react'
import { prefersReducedMotion } from '../../platform/prefersReducedMotion.ts'

/** In pixels of the viewport. */
export interface Point {
  x: number
  y: number
}

interface RevealProps {
  /** The middle of the circle. */
  origin: Point
  isClosing: boolean
  onOpened: () => void
  onClosed: () => void
}

const radius = 18

/** Pixels from a point to the corner of the window that is furthest away. */
export function farthestCorner({ x, y }: Point): number {
  const { innerWidth: width, innerHeight: height } = window
  return Math.hypot(Math.max(x, width - x), Math.max(y, height - y))
}

/** The ground of the walk: a circle that grows out of the button until it fills the window, and shrinks back into it. */
export function Reveal({ origin, isClosing, onOpened, onClosed }: RevealProps) {
  const circle = useRef<HTMLDivElement>(null)
  const end = useEffectEvent(() => (isClosing ? onClosed() : onOpened()))

  // biome-ignore lint/correctness/useExhaustiveDependencies: the origin stays the same while the walk is open
  useLayoutEffect(() => {
    const element = circle.current
    if (!element) return
    const small = 'scale(0.05)'
    const full = `scale(${Math.ceil(farthestCorner(origin) / radius) + 2})`
    const animate = () => {
      if (prefersReducedMotion()) {
        const [from, to] = isClosing ? [1, 0] : [0, 1]
        const frames = [from, to].map((opacity) => ({ transform: full, opacity }))
        return element.animate(frames, { duration: 150, fill: 'forwards' })
      }
      return isClosing
        ? element.animate([{ transform: full }, { transform: small }], {
            duration: 480,
            delay: 40,
            easing: 'cubic-bezier(0.32, 0, 0.2, 1)',
            fill: 'both',
          })
        : element.animate([{ transform: small }, { transform: full }], {
            duration: 680,
            easing: 'cubic-bezier(0.32, 0, 0.2, 1)',
            fill: 'forwards',
          })
    }
    let isCurrent = true
    animate()
      .finished.then(() => isCurrent && end())
      .catch(() => {})
    return () => {
      isCurrent = false
    }
  }, [isClosing])

  return (
    <div
      ref={circle}
      className="walk-reveal"
      style={{ left: origin.x - radius, top: origin.y - radius }}
      aria-hidden="true"
    />
  )
}
