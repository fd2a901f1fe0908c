import type { ComponentProps } from 'react'
import { classes } from './classes.ts'

interface SeparatorProps extends ComponentProps<'div'> {
  orientation?: 'horizontal' | 'vertical'
  /** Hidden from assistive technology. */
  decorative?: boolean
}

export function Separator({
  className,
  orientation = 'horizontal',
  decorative = true,
  ...rest
}: SeparatorProps) {
  const meaning = decorative ? { role: 'none' } : { role: 'separator', 'aria-orientation': orientation }
  return (
    <div
      data-slot="separator"
      data-orientation={orientation}
      className={classes('separator', className)}
      {...meaning}
      {...rest}
    />
  )
}
