import './guide.css'
import type { ComponentProps, ReactNode } from 'react'
import { createPortal } from 'react-dom'
import type { Spotlight } from './findTourTarget.ts'

interface GuideLayerProps extends ComponentProps<'div'> {
  label: string
  spotlight?: Spotlight
  /** Where the arrow points, in pixels of the window. */
  pointer?: { x: number; y: number }
  /** Another page below the light, which covers the application. */
  page?: ReactNode
  children: ReactNode
}

/** Covers the whole window, dims it and lights one element. Its `children` are the mascot and its words. */
export function GuideLayer({ label, spotlight, pointer, page, children, ...layer }: GuideLayerProps) {
  return createPortal(
    // A modal dialog below hides everything else from screen readers, except what is announced.
    <div {...layer} className="guide-layer" aria-live="polite">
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
