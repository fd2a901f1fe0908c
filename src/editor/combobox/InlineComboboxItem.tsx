import { type ReactNode, useId, useLayoutEffect } from 'react'
import type { ComboboxItem } from './ComboboxContext.ts'
import { useCombobox } from './useCombobox.ts'

interface InlineComboboxItemProps extends ComboboxItem {
  /** Off where the choice itself takes the focus. */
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
  const { filter, value, active, setActive, countChange, choose } = useCombobox()
  const id = useId()
  const isShown = !filter || filter(item, value)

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
      id={id}
      role="option"
      aria-selected={active === id}
      data-highlighted={active === id || undefined}
      className="menu-item"
      onPointerMove={() => setActive(id)}
      onClick={() => choose(onClick, focusEditor)}
    >
      {children}
    </div>
  )
}

/** Shown only while no item is in sight. */
export const InlineComboboxEmpty = ({ children }: { children: ReactNode }) => (
  <div className="command-empty">{children}</div>
)
