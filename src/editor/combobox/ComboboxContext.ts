import type { PlateEditor } from 'platejs/react'
import { createContext, type RefObject } from 'react'

/** Why a combobox ends without a choice. */
export type CancelReason = 'escape' | 'backspace' | 'arrowLeft' | 'arrowRight' | 'blur' | 'deselect'

export interface ComboboxItem {
  value: string
  label?: string
  group?: string
  keywords?: readonly string[]
}

export type ItemFilter = (item: ComboboxItem, search: string) => boolean

/** What the parts of an inline combobox share. */
export interface Combobox {
  editor: PlateEditor
  trigger: string
  showTrigger: boolean
  value: string
  setValue: (value: string) => void
  hideList: boolean
  filter: ItemFilter | false
  field: RefObject<HTMLInputElement | null>
  list: RefObject<HTMLDivElement | null>
  listId: string
  /** The id of the item that Enter chooses; empty while none is in sight. */
  active: string
  setActive: (id: string) => void
  /** An item has come or gone. */
  countChange: () => void
  cancel: (reason: CancelReason) => void
  choose: (act: (() => void) | undefined, focusEditor: boolean) => void
}

export const ComboboxContext = createContext<Combobox | undefined>(undefined)
