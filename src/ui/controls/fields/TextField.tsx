import { type ComponentProps, type ReactNode, useId } from 'react'
import { classes } from '../classes.ts'

interface TextFieldProps extends ComponentProps<'input'> {
  /** Without one, give the field an `aria-label`. */
  label?: ReactNode
  /** An error message: announced at once, and again when the field gets the focus. */
  error?: ReactNode
  /** Content inside the frame before the input, such as an icon. */
  leading?: ReactNode
  /** Content inside the frame after the input, such as a unit or a button. */
  trailing?: ReactNode
}

/** `className` goes to the outer element, all other props to the input. */
export function TextField({ label, error, leading, trailing, className, id, ...input }: TextFieldProps) {
  const ownId = useId()
  const inputId = id ?? ownId
  const errorId = `${ownId}-error`
  return (
    <div className={classes('field', className)}>
      {label && (
        <label className="field-label" htmlFor={inputId}>
          {label}
        </label>
      )}
      <div className="field-frame">
        {leading}
        <input
          {...input}
          id={inputId}
          aria-invalid={error ? true : input['aria-invalid']}
          aria-describedby={error ? errorId : input['aria-describedby']}
        />
        {trailing}
      </div>
      {error && (
        <p id={errorId} role="alert">
          {error}
        </p>
      )}
    </div>
  )
}
