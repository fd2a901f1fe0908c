import type { ComponentProps, MouseEvent, ReactNode } from 'react'
import { classes } from './classes.ts'
import { LoadingIcon } from './LoadingIcon.tsx'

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
  onClick,
  children,
  ...rest
}: ButtonProps) {
  // A loading button stays focusable: `disabled` would throw keyboard users back to the top of the page.
  const press = (event: MouseEvent<HTMLButtonElement>) => {
    if (isLoading) event.preventDefault()
    else onClick?.(event)
  }
  return (
    <button
      type="button"
      {...rest}
      className={classes('button', className)}
      data-variant={variant}
      data-size={size}
      aria-busy={isLoading || undefined}
      aria-disabled={isLoading || rest['aria-disabled']}
      onClick={press}
    >
      {isLoading && <LoadingIcon size={16} />}
      {startContent}
      {children}
      {endContent}
    </button>
  )
}
