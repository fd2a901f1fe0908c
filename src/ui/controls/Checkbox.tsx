import type { ComponentProps, ReactNode } from 'react'
import { classes } from './classes.ts'

interface CheckboxProps extends Omit<ComponentProps<'input'>, 'type'> {
  /** The label, which ticks the box too. Without one, give the box an `aria-label`. */
  children?: ReactNode
}

/** `className` goes to box and label together, every other property to the box. */
export function Checkbox({ children, className, ...input }: CheckboxProps) {
  return (
    <label className={classes('checkbox', className)}>
      <input {...input} type="checkbox" />
      {children}
    </label>
  )
}
