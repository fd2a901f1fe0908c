import { type ComponentProps, type ReactNode, use, useId, useLayoutEffect } from 'react'
import { findsAll } from '../../../contracts/searchable.ts'
import { classes } from '../classes.ts'
import { CommandContext, optionId } from './Command.tsx'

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

/** Shown only if no item matches. */
export function CommandEmpty({ className, ...rest }: ComponentProps<'div'>) {
  return <div data-slot="command-empty" className={classes('command-empty', className)} {...rest} />
}

interface CommandGroupProps extends ComponentProps<'div'> {
  heading?: ReactNode
}

/** Hidden while none of its items match. */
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

interface CommandItemProps extends Omit<ComponentProps<'div'>, 'onSelect'> {
  /** Unique in its list. The search matches it. */
  value: string
  /** Further words that the search matches. */
  keywords?: readonly string[]
  disabled?: boolean
  /** Shown whatever is typed, for an item to which that text can belong. Enter selects it only if the search matches it. */
  isAlwaysShown?: boolean
  onSelect?: (value: string) => void
}

export function CommandItem({
  className,
  value,
  keywords = [],
  disabled = false,
  isAlwaysShown = false,
  onSelect,
  ...rest
}: CommandItemProps) {
  const { search, shouldFilter, highlighted, highlight, countChange, listId } = use(CommandContext)
  const isFound = !shouldFilter || findsAll(search, { in: [value, ...keywords] })
  const isShown = isFound || isAlwaysShown

  useLayoutEffect(() => {
    if (!isShown) return
    countChange()
    return countChange
  }, [isShown, countChange])

  if (!isShown) return null
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: keys are handled by the input
    // biome-ignore lint/a11y/useFocusableInteractive: the focus stays in the input
    <div
      id={optionId(listId, value)}
      role="option"
      aria-selected={highlighted === value}
      aria-disabled={disabled}
      data-slot="command-item"
      data-value={value}
      data-found={isFound}
      className={classes('menu-item command-item', className)}
      onPointerMove={() => highlight(value)}
      onMouseDown={(event) => event.preventDefault()}
      onClick={() => onSelect?.(value)}
      {...rest}
    />
  )
}
