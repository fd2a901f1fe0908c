import type { ComponentProps, ReactNode } from 'react'
import { classes } from './classes.ts'
import { LoadingIcon } from './LoadingIcon.tsx'
import { whileLoading } from './whileLoading.ts'

export interface ButtonProps extends ComponentProps<'button'> {
  variant?: 'primary' | 'secondary' | 'ghost' | 'danger'
  /** "icon" is a square for a drawing alone: give the button an `aria-label`. */
  size?: 'sm' | 'md' | 'lg' | 'icon'
  isLoading?: boolean
  startContent?: ReactNode
  endContent?: ReactNode
}

export function Button({
  variant = 'secondary',
  size = 'md',
  isLoading = false,
  startContent,
  endContent,
  className,
  children,
  ...rest
}: ButtonProps) {
  return (
    <button
      type="button"
      {...rest}
      {...whileLoading(isLoading, rest)}
      className={classes('button', className)}
      data-variant={variant}
      data-size={size}
    >
      {isLoading && <LoadingIcon size={16} />}
      {startContent}
      {children}
      {endContent}
    </button>
  )
}
