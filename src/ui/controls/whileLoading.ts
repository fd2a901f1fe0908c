import type { ComponentProps, MouseEvent } from 'react'

type ButtonProperties = Pick<ComponentProps<'button'>, 'onClick' | 'aria-disabled'>

/**
 * Lets a button ignore presses while its action runs, or the second one would do everything twice. It stays focusable:
 * `disabled` would throw keyboard users back to the top of the page.
 */
export const whileLoading = (
  isLoading: boolean,
  { onClick, 'aria-disabled': isDisabled }: ButtonProperties,
) => ({
  'aria-busy': isLoading || undefined,
  'aria-disabled': isLoading || isDisabled,
  onClick(event: MouseEvent<HTMLButtonElement>) {
    if (isLoading) event.preventDefault()
    else onClick?.(event)
  },
})
