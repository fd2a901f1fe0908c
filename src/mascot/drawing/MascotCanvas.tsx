import type { RefObject } from 'react'

interface MascotCanvasProps {
  /** Unique in the page: paints are found by their ids. */
  id: string
  ref: RefObject<SVGSVGElement | null>
}

const box = { x: -158, y: -158, width: 316, height: 316 }

/** What of the drawing stays the same. `paintFrame` fills in the rest, in each frame and without a render. */
export const MascotCanvas = ({ id, ref }: MascotCanvasProps) => (
  <svg
    ref={ref}
    id={id}
    className="mascot-drawing"
    viewBox={`${box.x} ${box.y} ${box.width} ${box.height}`}
    role="img"
    aria-label="Quenzo assistant"
  >
    <defs>
      <linearGradient id={`${id}-quenzo-ink`} x1="0" y1="0" x2="1" y2="1">
        <stop offset="0" stopColor="#fff19a" />
        <stop offset="0.58" stopColor="#f5d64a" />
        <stop offset="1" stopColor="#b7d957" />
      </linearGradient>
      <radialGradient id={`${id}-quenzo-blush`}>
        <stop offset="0" stopColor="#ff6f7d" stopOpacity="0.52" />
        <stop offset="0.42" stopColor="#ff6f7d" stopOpacity="0.3" />
        <stop offset="1" stopColor="#ff6f7d" stopOpacity="0" />
      </radialGradient>
      {/* Looks like a blurred disc, and costs nothing to move. */}
      <radialGradient id={`${id}-shadow`}>
        <stop offset="0" stopColor="#565f21" stopOpacity="0.18" />
        <stop offset="0.34" stopColor="#565f21" stopOpacity="0.15" />
        <stop offset="0.53" stopColor="#565f21" stopOpacity="0.08" />
        <stop offset="0.72" stopColor="#565f21" stopOpacity="0.025" />
        <stop offset="1" stopColor="#565f21" stopOpacity="0" />
      </radialGradient>
      <g data-part="arc-paints" />
      <mask id={`${id}-mascot-mask`} maskUnits="userSpaceOnUse" {...box}>
        <path data-part="outline" fill="#fff" />
        <circle data-part="notch" fill="#000" />
      </mask>
    </defs>
    <circle data-part="shadow" className="mascot-shadow" fill={`url(#${id}-shadow)`} />
    <g data-part="arcs-behind" fill="none" strokeLinecap="round" />
    <g data-part="dots-behind" />
    <g data-part="body">
      <g mask={`url(#${id}-mascot-mask)`}>
        <rect {...box} fill={`url(#${id}-quenzo-ink)`} />
        <g data-part="cheeks" fill={`url(#${id}-quenzo-blush)`} />
      </g>
      <g data-part="eyes" fill="#0a0a0c" />
    </g>
    <g data-part="dots" />
    <circle data-part="badge" fill="#2496e8" />
    <g data-part="arcs" fill="none" strokeLinecap="round" />
  </svg>
)
