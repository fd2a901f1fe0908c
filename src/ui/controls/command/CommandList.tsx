import { type ComponentProps, type ReactNode, use, useId } from 'react'
import { classes } from '../classes.ts'
import { CommandContext } from './CommandContext.ts'

export function CommandList({ className, ...rest }: ComponentProps<'div'>) {
  const { listId } = use(CommandContext)
  return (
    <div
      id={listId}
      role="listbox"
      data-slot="command-list"
      className={classes('command-list', className)}
      {...rest}
    />
  )
}

/** Shows only while no item is in sight. */
export function CommandEmpty({ className, ...rest }: ComponentProps<'div'>) {
  return <div data-slot="command-empty" className={classes('command-empty', className)} {...rest} />
}

interface CommandGroupProps extends ComponentProps<'div'> {
  heading?: ReactNode
}

/** Disappears with the last of its items. */
export function CommandGroup({ className, heading, children, ...rest }: CommandGroupProps) {
  const headingId = useId()
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset belongs to forms
    <div
      role="group"
      aria-labelledby={heading ? headingId : undefined}
      data-slot="command-group"
      className={classes('command-group', className)}
      {...rest}
    >
      {heading && (
        <div id={headingId} className="command-heading">
          {heading}
        </div>
      )}
      {children}
    </div>
  )
}
