import { type ComponentProps, use, useLayoutEffect } from 'react'
import { classes } from '../classes.ts'
import { CommandContext, optionId } from './CommandContext.ts'
import { matchesSearch } from './matchesSearch.ts'

interface CommandItemProps extends Omit<ComponentProps<'div'>, 'onSelect'> {
  /** Tells the item from the others of its list, and is what a search looks at. */
  value: string
  /** Other words that find the item. */
  keywords?: readonly string[]
  disabled?: boolean
  onSelect?: (value: string) => void
}

export function CommandItem({
  className,
  value,
  keywords = [],
  disabled = false,
  onSelect,
  ...rest
}: CommandItemProps) {
  const { search, shouldFilter, highlighted, highlight, countChange, listId } = use(CommandContext)
  const isShown = !shouldFilter || matchesSearch(search, [value, ...keywords])

  useLayoutEffect(() => {
    if (!isShown) return
    countChange()
    return countChange
  }, [isShown, countChange])

  if (!isShown) return null
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the keys are pressed in the text field
    // biome-ignore lint/a11y/useFocusableInteractive: so the focus stays there
    <div
      id={optionId(listId, value)}
      role="option"
      aria-selected={highlighted === value}
      aria-disabled={disabled}
      data-slot="command-item"
      data-value={value}
      className={classes('menu-item command-item', className)}
      onPointerMove={() => highlight(value)}
      onMouseDown={(event) => event.preventDefault()}
      onClick={() => onSelect?.(value)}
      {...rest}
    />
  )
}
