import './combobox.css'
import type { TElement } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { type ReactNode, useEffect, useId, useLayoutEffect, useReducer, useRef, useState } from 'react'
import { focusNow } from '../../surface/renderNow.tsx'
import { useIsSelected } from '../../surface/selectedVoids.ts'
import {
  type CancelReason,
  type Combobox,
  ComboboxContext,
  type ComboboxItem,
  type ItemFilter,
} from './ComboboxContext.ts'
import { cancelInput, openInputs, removeInput } from './inputElement.ts'
import { matchesWords } from './matchesWords.ts'

interface InlineComboboxProps {
  editor: PlateEditor
  element: TElement
  trigger: string
  showTrigger?: boolean
  /** Uncontrolled if omitted. */
  value?: string
  setValue?: (value: string) => void
  filter?: ItemFilter | false
  /** Hides the list until something is typed. */
  hideWhenNoValue?: boolean
  children: ReactNode
}

/** An input inside the text with a list of items. It closes with a choice, or when it loses the focus. */
export function InlineCombobox(props: InlineComboboxProps) {
  const {
    editor,
    element,
    trigger,
    showTrigger = true,
    filter = matchesItem,
    hideWhenNoValue = false,
  } = props
  const [ownValue, setOwnValue] = useState('')
  const { value = ownValue, setValue = setOwnValue } = props
  const [activeId, setActiveId] = useState('')
  const [itemsVersion, onItemsChange] = useReducer((count: number) => count + 1, 0)
  const lastValue = useRef(value)
  const inputRef = useRef<HTMLInputElement>(null)
  const listRef = useRef<HTMLDivElement>(null)

  useLayoutEffect(() => {
    openInputs.set(editor, { element, value })
  }, [editor, element, value])

  const cancel = (reason: CancelReason) =>
    cancelInput(editor, element, `${element.trigger ?? trigger}${value}`, reason)

  // biome-ignore lint/correctness/useExhaustiveDependencies: `itemsVersion` means that other items are visible
  useLayoutEffect(() => {
    const ids = optionsIn(listRef.current).map(({ id }) => id)
    const isSameValue = lastValue.current === value
    lastValue.current = value
    setActiveId((current) => (isSameValue && ids.includes(current) ? current : (ids[0] ?? '')))
  }, [value, itemsVersion])

  const isSelected = useIsSelected(editor, element)
  const wasSelected = useRef(false)
  useEffect(() => {
    if (wasSelected.current && !isSelected) cancel('deselect')
    wasSelected.current = isSelected
  })

  const combobox: Combobox = {
    editor,
    trigger,
    showTrigger,
    value,
    setValue,
    filter,
    hideList: hideWhenNoValue && !value,
    inputRef,
    listRef,
    listId: useId(),
    activeId,
    setActiveId,
    onItemsChange,
    cancel,
    choose: (onChoose, focusEditor) => {
      removeInput(editor, element)
      onChoose?.()
      if (focusEditor) focusNow(editor)
    },
  }
  return <ComboboxContext value={combobox}>{props.children}</ComboboxContext>
}

export const optionsIn = (list: HTMLElement | null) => [
  ...(list?.querySelectorAll<HTMLElement>('[role="option"]') ?? []),
]

/** Searches the value, the label, the keywords and the group's name of an item. */
const matchesItem = ({ value, label, group, keywords = [] }: ComboboxItem, search: string): boolean =>
  [value, ...keywords, group, label].some((text) => text && matchesWords(text, search))
