import {
  type ComponentProps,
  type KeyboardEvent,
  useId,
  useLayoutEffect,
  useReducer,
  useRef,
  useState,
} from 'react'
import { classes } from '../classes.ts'
import { CommandContext } from './CommandContext.ts'

interface CommandProps extends ComponentProps<'div'> {
  /** Off where the caller shows only matching items by itself. */
  shouldFilter?: boolean
}

/** A searchable list: the focus stays in the text field while the arrow keys move through the items. */
export function Command({ shouldFilter = true, className, children, onKeyDown, ...rest }: CommandProps) {
  const root = useRef<HTMLDivElement>(null)
  const [search, setSearch] = useState('')
  const [highlighted, highlight] = useState('')
  const [changes, countChange] = useReducer((count: number) => count + 1, 0)
  const lastSearch = useRef(search)

  const options = () => [
    ...(root.current?.querySelectorAll<HTMLElement>('[role="option"]:not([aria-disabled="true"])') ?? []),
  ]
  const itemValue = (option?: HTMLElement) => option?.dataset.value ?? ''

  // biome-ignore lint/correctness/useExhaustiveDependencies: both tell that other items may be in sight
  useLayoutEffect(() => {
    const values = options().map(itemValue)
    const isSameSearch = lastSearch.current === search
    lastSearch.current = search
    highlight((current) => (isSameSearch && values.includes(current) ? current : (values[0] ?? '')))
  }, [search, changes])

  const pressKey = (event: KeyboardEvent<HTMLDivElement>) => {
    onKeyDown?.(event)
    // While someone composes Chinese or Japanese text, these keys belong to the input method.
    if (event.defaultPrevented || event.nativeEvent.isComposing) return
    const all = options()
    const index = all.findIndex((option) => itemValue(option) === highlighted)
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    if (step !== undefined && all.length > 0) {
      event.preventDefault()
      const next = all[(index + step + all.length) % all.length]
      next?.scrollIntoView({ block: 'nearest' })
      highlight(itemValue(next))
    } else if (event.key === 'Enter' && all[index]) {
      event.preventDefault()
      all[index].click()
    }
  }

  return (
    <CommandContext
      value={{ search, setSearch, shouldFilter, highlighted, highlight, countChange, listId: useId() }}
    >
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the keys come from the text field inside */}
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
