import { useLayoutEffect, useRef, useState } from 'react'
import { prefersReducedMotion } from '../platform/prefersReducedMotion.ts'
import { flow, type IndicatorKind, nextVariant, placeOf } from './indicators.ts'

export type IndicatorMode = 'original' | 'liquid'

/** The marker of the chosen item, which glides to the next one or flows there. */
export function useIndicator(kind: IndicatorKind, mode: IndicatorMode) {
  const indicator = useRef<HTMLSpanElement>(null)
  const [{ current, variant }, setWay] = useState({ current: 0, variant: 0 })
  const shown = useRef(current)
  const isStill = prefersReducedMotion()
  const isLiquid = mode === 'liquid' && !isStill

  useLayoutEffect(() => {
    const from = shown.current
    shown.current = current
    if (!isLiquid || !indicator.current || current === from) return
    const animations = flow(indicator.current, kind, { from, to: current, variant })
    return () => {
      for (const animation of animations) animation.cancel()
    }
  }, [kind, isLiquid, current, variant])

  return {
    current,
    choose(index: number) {
      if (index === current) return
      setWay({ current: index, variant: nextVariant(variant) })
    },
    indicatorProps: {
      ref: indicator,
      'aria-hidden': true,
      'data-liquid': isLiquid || undefined,
      style: {
        translate: placeOf(kind, current),
        borderRadius: kind.radius,
        transition: isLiquid || isStill ? 'none' : 'translate 0.22s cubic-bezier(0.23, 1, 0.32, 1)',
      },
    },
  }
}
