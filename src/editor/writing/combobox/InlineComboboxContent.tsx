import { createContext, type ReactNode, use, useId, useLayoutEffect } from 'react'
import { useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { CaretPanel } from '../../surface/CaretPanel.tsx'
import { type ComboboxItem, useCombobox } from './ComboboxContext.ts'

/** The floating list. CSS hides it while it is empty. */
export function InlineComboboxContent({ children }: { children: ReactNode }) {
  const { inputRef, listRef, listId, hideList, onItemsChange } = useCombobox()
  useLayoutEffect(onItemsChange, [onItemsChange])
  const label = useTranslation().t('suggestions')
  // On phones, the buttons of the composer stand right below the text.
  const side = useMediaQuery(wideScreen) ? 'bottom' : 'top'
  return (
    // A press must not blur the input, which would close the combobox.
    <CaretPanel
      anchor={inputRef}
      side={side}
      aria-label={label}
      className="combobox-list"
      onMouseDown={(event) => event.preventDefault()}
    >
      <div ref={listRef} id={listId} role="listbox" aria-label={label}>
        {!hideList && children}
      </div>
    </CaretPanel>
  )
}

interface InlineComboboxItemProps extends ComboboxItem {
  /** Off if `onClick` moves the focus itself. */
  focusEditor?: boolean
  onClick?: () => void
  children: ReactNode
}

export function InlineComboboxItem({
  focusEditor = true,
  onClick,
  children,
  ...item
}: InlineComboboxItemProps) {
  const { filter, value, activeId, setActiveId, onItemsChange, choose } = useCombobox()
  const id = useId()
  const isVisible = !filter || filter(item, value)

  useLayoutEffect(() => {
    if (!isVisible) return
    onItemsChange()
    return onItemsChange
  }, [isVisible, onItemsChange])

  if (!isVisible) return null
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the input handles the keys
    // biome-ignore lint/a11y/useFocusableInteractive: the focus stays in the input
    <div
      id={id}
      role="option"
      aria-selected={activeId === id}
      data-highlighted={activeId === id || undefined}
      className="menu-item"
      onPointerMove={() => setActiveId(id)}
      onClick={() => choose(onClick, focusEditor)}
    >
      {children}
    </div>
  )
}

/** CSS shows it only while no item is visible. */
export const InlineComboboxEmpty = ({ children }: { children: ReactNode }) => (
  <div className="command-empty">{children}</div>
)

const LabelId = createContext<string | undefined>(undefined)

/** Items with a common label. CSS hides the group when none of its items is visible. */
export function InlineComboboxGroup({ children }: { children: ReactNode }) {
  const id = useId()
  return (
    <LabelId value={id}>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset belongs to forms */}
      <div role="group" aria-labelledby={id} className="command-group">
        {children}
      </div>
    </LabelId>
  )
}

export const InlineComboboxGroupLabel = ({ children }: { children: ReactNode }) => (
  <div id={use(LabelId)} className="command-heading">
    {children}
  </div>
)
