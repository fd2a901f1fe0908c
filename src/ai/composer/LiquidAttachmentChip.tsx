import { type CSSProperties, type ReactNode, useEffect, useId, useRef, useState } from 'react'
import type { Attached } from './ComposerChips.tsx'

interface LiquidAttachmentChipProps {
  children: ReactNode
  kind: Attached['kind']
  /** The delay of its animation, in seconds. */
  delay?: number
  isStill?: boolean
  isLeaving?: boolean
}

const narrowest = 48

/** A chip that is animated like a drop rising from the bottom bar. */
export function LiquidAttachmentChip({
  children,
  kind,
  delay = 0,
  isStill = false,
  isLeaving = false,
}: LiquidAttachmentChipProps) {
  const chip = useRef<HTMLLIElement>(null)
  const [width, setWidth] = useState(120)
  const filter = `mobile-ai-attachment-${useId().replaceAll(':', '')}`
  useEffect(() => {
    if (!chip.current) return
    const watch = new ResizeObserver(([entry]) =>
      setWidth(Math.max(narrowest, entry?.target.getBoundingClientRect().width ?? 0)),
    )
    watch.observe(chip.current)
    return () => watch.disconnect()
  }, [])
  const style: CSSProperties & Record<`--${string}`, string> = { '--delay': `${delay}s` }
  return (
    <li
      ref={chip}
      className="liquid-chip"
      style={style}
      data-kind={kind}
      data-still={isStill || undefined}
      data-leaving={isLeaving || undefined}
    >
      <svg aria-hidden="true" viewBox={`0 0 ${width} 58`} preserveAspectRatio="none">
        <filter
          id={filter}
          filterUnits="userSpaceOnUse"
          x={-16}
          y={-16}
          width={width + 32}
          height={90}
          colorInterpolationFilters="sRGB"
        >
          <feGaussianBlur in="SourceGraphic" stdDeviation="3.2" result="blur" />
          <feColorMatrix in="blur" values="1 0 0 0 0  0 1 0 0 0  0 0 1 0 0  0 0 0 28 -13" result="goo" />
          <feBlend in="SourceGraphic" in2="goo" />
        </filter>
        <g filter={`url(#${filter})`}>
          <rect width={width} height="32" rx="16" />
          <circle className="liquid-drop" cx={Math.max(24, width - 24)} cy="47" r="11" />
        </g>
      </svg>
      <span className="liquid-chip-content">{children}</span>
    </li>
  )
}
