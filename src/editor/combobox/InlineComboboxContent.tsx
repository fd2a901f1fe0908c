import { type ReactNode, useLayoutEffect } from 'react'
import { CaretPanel } from '../surface/CaretPanel.tsx'
import { useCombobox } from './useCombobox.ts'

/** The floating list. It is there only while it has something to show. */
export function InlineComboboxContent({ children }: { children: ReactNode }) {
  const { field, list, listId, hideList, countChange } = useCombobox()
  useLayoutEffect(countChange, [countChange])
  return (
    // A press into the list must not take the focus from the field: that would end the combobox.
    <CaretPanel anchor={field} className="combobox-list" onMouseDown={(event) => event.preventDefault()}>
      <div ref={list} id={listId} role="listbox">
        {!hideList && children}
      </div>
    </CaretPanel>
  )
}
