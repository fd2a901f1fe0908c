/*
 * Renders the text field of a `Command`, which writes what is typed to the shared search. The
 * focus stays in the field, so `aria-activedescendant` names the highlighted item by its id.
 */
import { type ComponentProps, use, useLayoutEffect } from 'react'
import { IconlyFlatIcon } from '../../icons/IconlyFlatIcon.tsx'
import { classes } from '../classes.ts'
import { CommandContext, optionId } from './CommandContext.ts'

interface CommandInputProps extends Omit<ComponentProps<'input'>, 'onChange'> {
  value?: string
  onValueChange?: (search: string) => void
}

export function CommandInput({ className, value, onValueChange, ...rest }: CommandInputProps) {
  const { search, setSearch, highlighted, listId } = use(CommandContext)

  // A caller's `value` also has to reach the context, where the items read the search. A layout
  // effect does this before the browser paints, and without a `value` the context keeps its own
  // text.
  useLayoutEffect(() => {
    if (value !== undefined) setSearch(value)
  }, [value, setSearch])

  return (
    <div data-slot="command-input-wrapper" className="command-input-wrapper">
      <IconlyFlatIcon name="search" width={16} />
      <input
        data-slot="command-input"
        className={classes('command-input', className)}
        role="combobox"
        aria-expanded
        aria-controls={listId}
        aria-activedescendant={highlighted ? optionId(listId, highlighted) : undefined}
        autoComplete="off"
        spellCheck={false}
        {...rest}
        value={value ?? search}
        onChange={(event) => {
          setSearch(event.target.value)
          onValueChange?.(event.target.value)
        }}
      />
    </div>
  )
}
