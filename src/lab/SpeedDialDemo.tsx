import { useState } from 'react'
import { GooFilter } from './GooFilter.tsx'
import { circleStyle, liquidStyle, useFilterId } from './liquidStyle.ts'

const options = [
  { label: 'Circle', glyph: '○', x: 70, y: 0 },
  { label: 'Triangle', glyph: '△', x: 0, y: -70 },
  { label: 'Square', glyph: '□', x: -70, y: 0 },
]

/** One drop that breaks into three. */
export function SpeedDialDemo() {
  const filter = useFilterId('dial-')
  const [isOpen, setOpen] = useState(false)
  const [chosen, setChosen] = useState<string>()
  return (
    <div className="lab-dial">
      <svg viewBox="0 0 280 220" aria-hidden="true">
        <GooFilter id={filter} blur={6} />
        <g className="lab-goo" filter={`url(#${filter})`}>
          <circle r={27} style={circleStyle(140, 135, 1)} />
          {options.map(({ label, x, y }, index) => (
            <circle
              key={label}
              r={25}
              style={circleStyle(
                140 + (isOpen ? x : 0),
                135 + (isOpen ? y : 0),
                isOpen ? 1 : 8 / 25,
                index * 0.035,
              )}
            />
          ))}
        </g>
      </svg>
      {options.map(({ label, glyph, x, y }, index) => (
        <button
          key={label}
          type="button"
          aria-label={label}
          aria-hidden={!isOpen}
          tabIndex={isOpen ? 0 : -1}
          data-selected={label === chosen || undefined}
          style={{
            ...liquidStyle(index * 0.035),
            opacity: isOpen ? 1 : 0,
            pointerEvents: isOpen ? 'auto' : 'none',
            transform: isOpen ? `translate(${x}px, ${y}px)` : 'scale(0.92)',
          }}
          onClick={() => setChosen(label)}
        >
          {glyph}
        </button>
      ))}
      <button
        type="button"
        aria-label={isOpen ? 'Close liquid speed dial' : 'Open liquid speed dial'}
        aria-expanded={isOpen}
        style={{ ...liquidStyle(), transform: `rotate(${isOpen ? 135 : 0}deg)` }}
        onClick={() => setOpen(!isOpen)}
      >
        +
      </button>
      <small>{chosen ? `${chosen} selected` : 'Tap the drop'}</small>
    </div>
  )
}
