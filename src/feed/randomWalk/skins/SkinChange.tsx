import { useEffect, useEffectEvent, useRef } from 'react'
import { createPortal } from 'react-dom'
import { farthestCorner } from '../Reveal.tsx'
import { useSkinLook } from './useSkinLook.ts'
import type { WalkSkin } from './walkSkins.ts'

export interface Change {
  skin: WalkSkin
  /** The centre of the menu entry that was chosen. */
  x: number
  y: number
}

interface SkinChangeProps extends Change {
  /** The circle covers the window: the skin can change beneath it. */
  onApply: () => void
  onEnd: () => void
}

/** Pixels. */
const radius = 24

/** A circle in the colour of the new skin that grows over the window, and fades from its scene. */
export function SkinChange({ skin, x, y, onApply, onEnd }: SkinChangeProps) {
  const { className, ...look } = useSkinLook(skin)
  const circle = useRef<HTMLDivElement>(null)
  const apply = useEffectEvent(onApply)
  const end = useEffectEvent(onEnd)

  useEffect(() => {
    const element = circle.current
    if (!element) return
    let isMounted = true
    const growth = element.animate(
      { transform: ['scale(0.01)', `scale(${farthestCorner({ x, y }) / radius + 1})`] },
      { duration: 500, easing: 'cubic-bezier(0.34, 0.72, 0.18, 1)', fill: 'forwards' },
    )
    growth.onfinish = () => {
      apply()
      requestAnimationFrame(() => {
        if (!isMounted) return
        element.animate({ opacity: [1, 0] }, { duration: 120, fill: 'forwards' }).onfinish = () => {
          if (isMounted) end()
        }
      })
    }
    return () => {
      isMounted = false
      growth.cancel()
    }
  }, [x, y])

  return createPortal(
    <div
      ref={circle}
      {...look}
      className={`skin-change ${className}`}
      style={{ left: x - radius, top: y - radius }}
      aria-hidden="true"
    />,
    document.body,
  )
}
