import type { PlateEditor } from 'platejs/react'
import { createContext, type RefObject, use } from 'react'

/** Why a combobox closes without a choice. */
export type CancelReason = 'escape' | 'backspace' | 'arrowLeft' | 'arrowRight' | 'blur' | 'deselect'

export interface ComboboxItem {
  value: string
  label?: string
  group?: string
  keywords?: readonly string[]
}

export type ItemFilter = (item: ComboboxItem, search: string) => boolean

/** The state that the parts of an inline combobox share. */
export interface Combobox {
  editor: PlateEditor
  trigger: string
  showTrigger: boolean
  value: string
  setValue: (value: string) => void
  hideList: boolean
  filter: ItemFilter | false
  inputRef: RefObject<HTMLInputElement | null>
  listRef: RefObject<HTMLDivElement | null>
  listId: string
  /** The id of the item that Enter chooses, or an empty string without visible items. */
  activeId: string
  setActiveId: (id: string) => void
  /** To be called when an item appears or disappears. */
  onItemsChange: () => void
  cancel: (reason: CancelReason) => void
  choose: (onChoose: (() => void) | undefined, focusEditor: boolean) => void
}

export const ComboboxContext = createContext<Combobox | undefined>(undefined)

export function useCombobox() {
  const combobox = use(ComboboxContext)
  if (!combobox) throw new Error('This component must be inside an InlineCombobox')
  return combobox
}
