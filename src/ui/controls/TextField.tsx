import { type ComponentProps, type ReactNode, useId } from 'react'
import { classes } from './classes.ts'

interface TextFieldProps extends ComponentProps<'input'> {
  /** Without one, give the field an `aria-label`. */
  label?: ReactNode
  /** What is wrong with the text. It is read out at once, and again with the field. */
  error?: ReactNode
  /** Stands inside the frame behind the text: a unit, or a button that belongs to the field. */
  trailing?: ReactNode
}

/** `className` goes to the whole field, every other property to its input. */
export function TextField({ label, error, trailing, className, id, ...input }: TextFieldProps) {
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
