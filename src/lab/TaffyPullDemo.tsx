import { type PointerEvent, useState } from 'react'
import { clamp } from '../platform/clamp.ts'
import { prefersReducedMotion } from '../platform/prefersReducedMotion.ts'
import { GooFilter } from './GooFilter.tsx'
import { circleStyle, liquidStyle, useFilterId } from './liquidStyle.ts'

/** How far each bead follows the pointer, and its radius. */
const beads = [
  [1, 15],
  [0.82, 13],
  [0.64, 11],
  [0.46, 10],
  [0.3, 12],
  [0.16, 15],
] as const

const longestPull = 68
/** The share of the pull that the body follows. */
const drift = 0.12

/** A button that stretches like taffy while it is pulled. */
export function TaffyPullDemo() {
  const filter = useFilterId('stretch-')
  const [pull, setPull] = useState({ x: 0, y: 0 })
  const [isHeld, setHeld] = useState(false)
  const strength = Math.min(Math.hypot(pull.x, pull.y) / longestPull, 1)

  function hold(event: PointerEvent<HTMLButtonElement>) {
    if (event.button !== 0) return
    event.currentTarget.setPointerCapture(event.pointerId)
    setHeld(true)
  }
  function follow({ currentTarget, clientX, clientY }: PointerEvent<HTMLButtonElement>) {
    if (!isHeld || prefersReducedMotion()) return
    const { left, top, width, height } = currentTarget.getBoundingClientRect()
    const x = clientX - (left + width / 2 - drift * pull.x)
    const y = clientY - (top + height / 2 - drift * pull.y)
    const distance = Math.hypot(x, y)
    const length = clamp(distance - 5, 0, longestPull)
    setPull(distance === 0 ? { x: 0, y: 0 } : { x: (x / distance) * length, y: (y / distance) * length })
  }
  function release() {
    setHeld(false)
    setPull({ x: 0, y: 0 })
  }

  const angle = (Math.atan2(pull.y, pull.x) * 180) / Math.PI
  return (
    <div className="lab-taffy" data-held={isHeld || undefined}>
      <svg viewBox="0 0 260 220" aria-hidden="true">
        <GooFilter id={filter} />
        <g className="lab-goo" filter={`url(#${filter})`}>
          <circle r={31} style={circleStyle(130 + drift * pull.x, 110 + drift * pull.y, 1)} />
          {beads.map(([follows, radius], index) => (
            <circle
              key={follows}
              r={radius}
              style={circleStyle(
                130 + pull.x * follows,
                110 + pull.y * follows,
                isHeld ? 1 - 0.16 * strength : 0,
                index * 0.015,
              )}
            />
          ))}
        </g>
      </svg>
      <button
        type="button"
        aria-label="Hold and stretch the liquid button"
        style={{
          ...liquidStyle(),
          transform: `translate(${drift * pull.x}px, ${drift * pull.y}px) rotate(${angle}deg) scale(${1 + 0.08 * strength}, ${1 - 0.05 * strength}) rotate(${-angle}deg)`,
        }}
        onPointerDown={hold}
        onPointerMove={follow}
        onPointerUp={release}
        onPointerCancel={release}
      >
        +
      </button>
      <small>Hold · pull · release</small>
    </div>
  )
}
