import type { TElement } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { type ReactNode, useEffect, useId, useLayoutEffect, useReducer, useRef, useState } from 'react'
import { useIsSelected } from '../surface/selectedVoids.ts'
import { focusNow } from '../surface/showNow.ts'
import {
  type CancelReason,
  type Combobox,
  ComboboxContext,
  type ComboboxItem,
  type ItemFilter,
} from './ComboboxContext.ts'
import { cancelInput, removeInput } from './endInput.ts'
import { matchesWords } from './matchesWords.ts'
import { openFields } from './openFields.ts'

interface InlineComboboxProps {
  editor: PlateEditor
  element: TElement
  trigger: string
  showTrigger?: boolean
  /** Kept by the combobox itself where its caller does not. */
  value?: string
  setValue?: (value: string) => void
  filter?: ItemFilter | false
  /** Shows no list before something is typed. */
  hideWhenNoValue?: boolean
  children: ReactNode
}

/** A text field in the middle of the text, with a list to choose from. It ends with a choice or when it is left. */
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
  const [active, setActive] = useState('')
  const [changes, countChange] = useReducer((count: number) => count + 1, 0)
  const lastValue = useRef(value)
  const field = useRef<HTMLInputElement>(null)
  const list = useRef<HTMLDivElement>(null)

  useLayoutEffect(() => {
    openFields.set(editor, { element, value })
  }, [editor, element, value])

  const cancel = (reason: CancelReason) => cancelInput(editor, element, trigger + value, reason)

  // biome-ignore lint/correctness/useExhaustiveDependencies: both tell that other items may be in sight
  useLayoutEffect(() => {
    const ids = optionsIn(list.current).map(({ id }) => id)
    const isSameValue = lastValue.current === value
    lastValue.current = value
    setActive((current) => (isSameValue && ids.includes(current) ? current : (ids[0] ?? '')))
  }, [value, changes])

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
    field,
    list,
    listId: useId(),
    active,
    setActive,
    countChange,
    cancel,
    choose: (act, focusEditor) => {
      removeInput(editor, element)
      act?.()
      if (focusEditor) focusNow(editor)
    },
  }
  return <ComboboxContext value={combobox}>{props.children}</ComboboxContext>
}

export const optionsIn = (list: HTMLElement | null) => [
  ...(list?.querySelectorAll<HTMLElement>('[role="option"]') ?? []),
]

/** An item is found by its value, its label, its keywords and the name of its group. */
const matchesItem = ({ value, label, group, keywords = [] }: ComboboxItem, search: string): boolean =>
  [value, ...keywords, group, label].some((text) => text && matchesWords(text, search))
