import { useId, useLayoutEffect, useRef, useState } from 'react'
import { classes } from '../../ui/controls/classes.ts'
import { motionTransition, transitionStyle } from '../../ui/overlays/motion/motionTransition.ts'

interface LiquidNavBackgroundProps {
  className?: string
  reducedMotion?: boolean
  /** Draws a circle and a pill instead of one bar. */
  split: boolean
  circleSide?: 'left' | 'right'
  /** Pixels, like all that follow. */
  gap?: number
  /** Assumed until its first measurement: the bar grows with the text. */
  height?: number
  cornerRadius?: number
}

/** Pixels beside the bar, assumed until its first measurement. */
const margins = 36

/** A bar in the text's colour that splits into a circle and a pill like a drop of liquid. */
export function LiquidNavBackground({
  className,
  reducedMotion = false,
  split,
  circleSide = 'left',
  gap = 8,
  height: assumedHeight = 56,
  cornerRadius = 22,
}: LiquidNavBackgroundProps) {
  const drawing = useRef<SVGSVGElement>(null)
  const [{ width, height, diameter }, setSize] = useState(() => ({
    width: Math.max(1, window.innerWidth - margins),
    height: assumedHeight,
    diameter: assumedHeight,
  }))
  const filter = `mobile-nav-liquid-${useId().replaceAll(':', '')}`

  useLayoutEffect(() => {
    if (!drawing.current) return
    const measured = drawing.current
    const measure = () => {
      const { width, height } = measured.getBoundingClientRect()
      // The pill may grow, but not the circle.
      const diameter = Number.parseFloat(getComputedStyle(measured).minHeight) || height
      setSize({ width: Math.max(1, width), height: Math.max(1, height), diameter: Math.max(1, diameter) })
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(measured)
    return () => observer.disconnect()
  }, [])

  const radius = diameter / 2
  const isLeft = circleSide === 'left'
  const pill = {
    x: split && isLeft ? diameter + gap : 0,
    width: split ? Math.max(diameter, width - diameter - gap) : width,
  }
  const movement = transitionStyle(
    motionTransition('gesture', { duration: 0.56, bounce: 0.24, reducedMotion }),
  )

  return (
    <svg
      ref={drawing}
      aria-hidden="true"
      className={classes('overflow-visible', className)}
      viewBox={`0 0 ${width} ${height}`}
      preserveAspectRatio="none"
    >
      <filter
        id={filter}
        filterUnits="userSpaceOnUse"
        x={-18}
        y={-18}
        width={width + 36}
        height={height + 36}
        colorInterpolationFilters="sRGB"
      >
        <feGaussianBlur in="SourceGraphic" stdDeviation="3.5" result="blur" />
        <feColorMatrix in="blur" values="1 0 0 0 0  0 1 0 0 0  0 0 1 0 0  0 0 0 28 -13" result="drops" />
        <feBlend in="SourceGraphic" in2="drops" />
      </filter>
      <g filter={`url(#${filter})`} fill="currentColor">
        <circle cx={isLeft ? radius : width - radius} cy={height - radius} r={radius} />
        <rect
          y={0}
          height={height}
          rx={Math.min(radius, cornerRadius)}
          style={{ ...pill, ...movement, transitionProperty: 'x, width' }}
        />
      </g>
    </svg>
  )
}
