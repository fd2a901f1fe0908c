import type { ComponentProps, ReactNode } from 'react'
import { classes } from '../classes.ts'

interface CheckboxProps extends Omit<ComponentProps<'input'>, 'type'> {
  /** The label. Without one, give an `aria-label`. */
  children?: ReactNode
}

/** `className` goes to the label element, all other props to the input. */
export function Checkbox({ children, className, ...input }: CheckboxProps) {
  return (
    <label className={classes('checkbox', className)}>
      <input {...input} type="checkbox" />
      {children}
    </label>
  )
}
