import { use } from 'react'
import { ComboboxContext } from './ComboboxContext.ts'

export function useCombobox() {
  const combobox = use(ComboboxContext)
  if (!combobox) throw new Error('This part belongs into an InlineCombobox')
  return combobox
}
