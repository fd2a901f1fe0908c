import './choices.css'
import { Switch as Base } from '@base-ui/react/switch'
import type { ReactNode } from 'react'
import { LoadingIcon } from '../loading/LoadingIcon.tsx'

interface SwitchProps {
  /** Without one, give an `aria-label`. */
  label?: ReactNode
  'aria-label'?: string
  hint?: ReactNode
  isOn: boolean
  onChange: (isOn: boolean) => void
  disabled?: boolean
  /** Shows a spinner, and takes no change meanwhile. */
  isLoading?: boolean
}

/** A setting that applies as soon as it is changed. */
export function Switch({
  label,
  'aria-label': ariaLabel,
  hint,
  isOn,
  onChange,
  disabled,
  isLoading = false,
}: SwitchProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the switch inside is the control
    <label className="switch">
      {label && (
        <span>
          {label}
          {hint && <span className="choice-hint">{hint}</span>}
        </span>
      )}
      <Base.Root
        checked={isOn}
        onCheckedChange={onChange}
        disabled={disabled || isLoading}
        aria-label={ariaLabel}
        className="switch-track"
      >
        <Base.Thumb className="switch-thumb">{isLoading && <LoadingIcon size={12} />}</Base.Thumb>
      </Base.Root>
    </label>
  )
}
