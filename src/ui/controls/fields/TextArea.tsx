import { type ComponentProps, type CSSProperties, type ReactNode, useId } from 'react'
import { classes } from '../classes.ts'

interface TextAreaProps extends ComponentProps<'textarea'> {
  /** Without one, give the field an `aria-label`. */
  label?: ReactNode
  /** The height while it is empty, and the one at which it begins to scroll. */
  rows: number
  maxRows: number
}

/** `className` goes to the outer element, all other props to the text area. */
export function TextArea({ label, rows, maxRows, className, id, ...textarea }: TextAreaProps) {
  const ownId = useId()
  const fieldId = id ?? ownId
  const heights: CSSProperties & Record<`--${string}`, number> = { '--rows': rows, '--max-rows': maxRows }
  return (
    <div className={classes('field', className)}>
      {label && (
        <label className="field-label" htmlFor={fieldId}>
          {label}
        </label>
      )}
      <div className="field-frame">
        <textarea {...textarea} id={fieldId} rows={rows} style={heights} />
      </div>
    </div>
  )
}
