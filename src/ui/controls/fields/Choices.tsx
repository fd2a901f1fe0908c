import './choices.css'
import { Radio } from '@base-ui/react/radio'
import { RadioGroup } from '@base-ui/react/radio-group'
import { type ReactNode, useId } from 'react'

interface ChoicesProps<Value extends string | number> {
  label: ReactNode
  options: readonly { value: Value; label: ReactNode; title?: string }[]
  value: Value | undefined
  onChange: (value: Value) => void
}

/** A row of buttons of which one is chosen. */
export function Choices<Value extends string | number>({
  label,
  options,
  value,
  onChange,
}: ChoicesProps<Value>) {
  const labelId = useId()
  return (
    <div className="choices">
      <span id={labelId} className="field-label">
        {label}
      </span>
      <RadioGroup
        aria-labelledby={labelId}
        value={value ?? null}
        onValueChange={(next) => {
          const chosen = options.find((option) => option.value === next)
          if (chosen) onChange(chosen.value)
        }}
        className="choices-row"
        // A drawer would take a press as the start of a swipe, and the click would be lost.
        data-base-ui-swipe-ignore
      >
        {options.map((option) => (
          <Radio.Root
            key={option.value}
            value={option.value}
            title={option.title}
            aria-label={option.title}
            className="choice"
          >
            {option.label}
          </Radio.Root>
        ))}
      </RadioGroup>
    </div>
  )
}
