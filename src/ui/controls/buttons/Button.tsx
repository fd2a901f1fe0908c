import type { ComponentProps, MouseEvent, ReactNode } from 'react'
import { classes } from '../classes.ts'
import { LoadingIcon } from '../loading/LoadingIcon.tsx'

export interface ButtonProps extends ComponentProps<'button'> {
  variant?: 'primary' | 'secondary' | 'ghost' | 'danger'
  /** "icon" is a square for an icon alone: give the button an `aria-label`. */
  size?: 'sm' | 'md' | 'lg' | 'icon'
  isLoading?: boolean
  startContent?: ReactNode
  endContent?: ReactNode
}

export function Button({
  variant = 'secondary',
  size = 'md',
  isLoading,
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
      {...loadingProps(isLoading, rest)}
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

/** A button for an async action: the spinner replaces its icons. */
export function AsyncButton({ isLoading = false, startContent, endContent, ...rest }: ButtonProps) {
  return (
    <Button
      {...rest}
      isLoading={isLoading}
      startContent={!isLoading && startContent}
      endContent={!isLoading && endContent}
    />
  )
}

/**
 * Makes a button ignore clicks while its action runs, so that the action does not run twice. The button stays
 * focusable: `disabled` would lose the keyboard focus. By `aria-busy`, also if it is false, `guardDoubleClicks` knows
 * buttons that a double click presses once.
 */
export const loadingProps = (
  isLoading: boolean | undefined,
  { onClick, 'aria-disabled': isDisabled }: Pick<ComponentProps<'button'>, 'onClick' | 'aria-disabled'>,
) => ({
  'aria-busy': isLoading,
  'aria-disabled': isLoading || isDisabled,
  onClick(event: MouseEvent<HTMLButtonElement>) {
    if (isLoading) event.preventDefault()
    else onClick?.(event)
  },
})
