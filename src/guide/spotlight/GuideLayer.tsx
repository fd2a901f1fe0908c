import './guide.css'
import type { ComponentProps, CSSProperties, ReactNode } from 'react'
import { createPortal } from 'react-dom'
import type { Spotlight } from './findTourTarget.ts'

interface GuideLayerProps extends ComponentProps<'div'> {
  label: string
  spotlight?: Spotlight
  /** The tip of the arrow, in window coordinates. */
  pointer?: { x: number; y: number }
  /** A page shown below the spotlight, covering the application. */
  page?: ReactNode
  children: ReactNode
}

/** Covers and dims the whole window except for one element. `children` are the mascot and its text. */
export function GuideLayer({ label, spotlight, pointer, page, children, ...layer }: GuideLayerProps) {
  return createPortal(
    // A modal dialog below hides other elements from screen readers, except live regions.
    <div
      {...layer}
      className="guide-layer"
      style={{ '--spotlight-top': `${spotlight?.top ?? 0}px` } as CSSProperties}
      aria-live="polite"
    >
      <div role="dialog" aria-modal="true" aria-label={label}>
        {page}
        <div className="guide-light" data-lit={spotlight && true} style={spotlight} />
        {pointer && <GuidePointer {...pointer} />}
        {children}
      </div>
    </div>,
    document.body,
  )
}

const GuidePointer = ({ x, y }: { x: number; y: number }) => (
  <svg
    className="guide-pointer"
    style={{ transform: `translate(${x}px, ${y}px)` }}
    viewBox="0 0 28 28"
    width={28}
    aria-hidden="true"
  >
    <path d="M3 2.5 24 13l-9 2.6L11 24.5z" />
  </svg>
)
