import './choices.css'
import { Switch as Base } from '@base-ui/react/switch'
import { type ReactNode, useId } from 'react'

interface SwitchProps {
  label: ReactNode
  hint?: ReactNode
  isOn: boolean
  onChange: (isOn: boolean) => void
  disabled?: boolean
}

/** A setting that applies as soon as it is changed. */
export function Switch({ label, hint, isOn, onChange, disabled }: SwitchProps) {
  const hintId = useId()
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the switch inside is the control
    <label className="switch">
      <span>
        {label}
        {hint && (
          <span id={hintId} className="choice-hint">
            {hint}
          </span>
        )}
      </span>
      <Base.Root
        checked={isOn}
        onCheckedChange={onChange}
        disabled={disabled}
        aria-describedby={hint ? hintId : undefined}
        className="switch-track"
      >
        <Base.Thumb className="switch-thumb" />
      </Base.Root>
    </label>
  )
}
