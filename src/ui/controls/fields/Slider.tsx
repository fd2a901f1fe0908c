import './choices.css'
import { Slider as Base } from '@base-ui/react/slider'
import type { ReactNode } from 'react'

interface SliderProps {
  label: string
  value: number
  min: number
  max: number
  step?: number
  disabled?: boolean
  /** What is shown for the value. */
  format?: (value: number) => ReactNode
  /** Labels of the lower and the upper end. */
  ends?: readonly [string, string]
  /** Labels below the track instead, one for each step. */
  marks?: readonly number[]
  /** Called with every step of a drag. */
  onChange: (value: number) => void
  /** Called once the drag has ended. */
  onCommit?: (value: number) => void
}

export function Slider({
  label,
  value,
  min,
  max,
  step = 1,
  disabled,
  format,
  ends,
  marks,
  onChange,
  onCommit,
}: SliderProps) {
  const single = (next: number | readonly number[]) => (typeof next === 'number' ? next : (next[0] ?? min))
  return (
    <Base.Root
      value={value}
      min={min}
      max={max}
      step={step}
      disabled={disabled}
      onValueChange={(next) => onChange(single(next))}
      onValueCommitted={(next) => onCommit?.(single(next))}
      className="slider"
    >
      <div className="slider-head">
        <span>{label}</span>
        <span className="text-muted">{format ? format(value) : value}</span>
      </div>
      <Base.Control className="slider-control">
        <Base.Track className="slider-track">
          <Base.Indicator className="slider-indicator" />
          <Base.Thumb aria-label={label} className="slider-thumb" />
        </Base.Track>
      </Base.Control>
      <div className="slider-ends">
        {(marks ?? ends)?.map((mark) => (
          <span key={mark}>{mark}</span>
        ))}
      </div>
    </Base.Root>
  )
}
