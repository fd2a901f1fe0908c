/*
 * Holds the search text and the highlighted value of a list, and shares them with the input and
 * the items through `CommandContext`. Items are not registered but read from the DOM: when the
 * search changes or `countChange` is called, a layout effect collects the enabled options and
 * settles the highlight. Keys bubble from the input to the root element, where arrows move the
 * highlight and Enter clicks the highlighted option. Options are told apart by `data-value` alone,
 * so values must be unique within a list.
 */
import {
  type ComponentProps,
  createContext,
  type KeyboardEvent,
  use,
  useId,
  useLayoutEffect,
  useReducer,
  useRef,
  useState,
} from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { IconlyFlatIcon } from '../../icons/IconlyFlatIcon.tsx'
import { classes } from '../classes.ts'

interface CommandProps extends ComponentProps<'div'> {
  /** Set to false if the caller filters the items itself. */
  shouldFilter?: boolean
}

/** A searchable list: the arrow keys highlight items while the focus stays in the input. */
export function Command({ shouldFilter = true, className, children, onKeyDown, ...rest }: CommandProps) {
  const root = useRef<HTMLDivElement>(null)
  const [search, setSearch] = useState('')
  const [highlighted, highlight] = useState('')
  // The number itself means nothing: each call changes it, which runs the layout effect below
  // again.
  const [changes, countChange] = useReducer((count: number) => count + 1, 0)
  const lastSearch = useRef(search)

  const options = () => [
    ...(root.current?.querySelectorAll<HTMLElement>('[role="option"]:not([aria-disabled="true"])') ?? []),
  ]
  const itemValue = (option?: HTMLElement) => option?.dataset.value ?? ''

  // biome-ignore lint/correctness/useExhaustiveDependencies: both change which items are shown
  useLayoutEffect(() => {
    const values = options().map(itemValue)
    const first = options().find(({ dataset }) => dataset.found === 'true')
    const isSameSearch = lastSearch.current === search
    lastSearch.current = search
    // Items that come or go under the same search leave the highlight where it is, as long as its
    // option remains. After a new search, or if that option is gone, it moves to the first option
    // with `data-found`, or becomes empty if there is none.
    highlight((current) => (isSameSearch && values.includes(current) ? current : itemValue(first)))
  }, [search, changes])

  const pressKey = (event: KeyboardEvent<HTMLDivElement>) => {
    onKeyDown?.(event)
    // The caller's handler has run first and can claim a key with `preventDefault`.
    if (event.defaultPrevented || isForInputMethod(event.nativeEvent)) return
    const all = options()
    const index = all.findIndex((option) => itemValue(option) === highlighted)
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    if (step !== undefined && all.length > 0) {
      // Keeps the arrow key from moving the caret in the input.
      event.preventDefault()
      // Adding the length keeps the index from going negative: with 3 options, ArrowUp on the
      // first gives (0 - 1 + 3) % 3 = 2, the last. With no highlight the index is -1, and
      // ArrowDown gives 0.
      const next = all[(index + step + all.length) % all.length]
      next?.scrollIntoView({ block: 'nearest' })
      highlight(itemValue(next))
    } else if (event.key === 'Enter' && all[index]) {
      event.preventDefault()
      // A real click runs the same handler as the mouse does. With no highlighted option, Enter
      // keeps its default effect.
      all[index].click()
    }
  }

  return (
    <CommandContext
      value={{ search, setSearch, shouldFilter, highlighted, highlight, countChange, listId: useId() }}
    >
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the key events bubble up from the input */}
      <div
        ref={root}
        data-slot="command"
        className={classes('command', className)}
        onKeyDown={pressKey}
        {...rest}
      >
        {children}
      </div>
    </CommandContext>
  )
}

interface CommandInputProps extends Omit<ComponentProps<'input'>, 'onChange'> {
  value?: string
  onValueChange?: (search: string) => void
}

export function CommandInput({ className, value, onValueChange, ...rest }: CommandInputProps) {
  const { search, setSearch, highlighted, listId } = use(CommandContext)

  useLayoutEffect(() => {
    // Copies the caller's text into the shared search, so that the items are filtered by what the
    // input shows.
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

/** Shared by a `Command` and its parts. */
export const CommandContext = createContext({
  search: '',
  // The defaults do nothing, so a part outside a `Command` can still render.
  setSearch: (_search: string) => {},
  shouldFilter: false,
  /** The value of the item that Enter selects; empty if none is shown. */
  highlighted: '',
  highlight: (_value: string) => {},
  /** Called when an item mounts or unmounts. */
  countChange: () => {},
  listId: '',
})

/** Encoded, because an id must not contain spaces. */
export const optionId = (listId: string, value: string) => `${listId}-${encodeURIComponent(value)}`
