import type { ComponentProps } from 'react'

/** A button that looks like a link. */
export const LinkButton = (props: ComponentProps<'button'>) => (
  <button
    type="button"
    className="rounded-sm font-medium text-primary-text underline-offset-4 hover:underline active:text-foreground disabled:no-underline disabled:opacity-50 max-md:min-h-10"
    {...props}
  />
)
