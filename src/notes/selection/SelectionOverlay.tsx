import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { isFocusElsewhere } from '../../ui/controls/menus/isFocusElsewhere.ts'
import { noteMenu } from '../menu/noteMenu.ts'

/** While notes are being selected, covers a card and makes it one thing to press. */
export const SelectionOverlay = observer(function SelectionOverlay({
  id,
  title,
}: {
  id: string
  title: string
}) {
  const store = RootStore.Get(QuenzoStore)
  const toggle = () => store.onMultiSelectNote(id)
  const checkbox = useRef<HTMLDivElement>(null)
  useEffect(() => takeFocusFromMenu(checkbox.current), [])
  return (
    // biome-ignore lint/a11y/useSemanticElements: an input would keep a selection rectangle from starting here
    <div
      ref={checkbox}
      role="checkbox"
      tabIndex={0}
      aria-checked={store.curMultiSelectIds.includes(id)}
      aria-label={title}
      className="note-card-selection"
      onClick={toggle}
      onKeyDown={(event) => {
        if (event.key !== ' ' && event.key !== 'Enter') return
        event.preventDefault()
        toggle()
      }}
    />
  )
})

/**
 * The menu in which the selection began gives the focus to the checkbox of its card: the card itself is inert by now, and
 * people without a mouse would begin at the top of the page. Returns a cleanup function, which gives it back.
 */
function takeFocusFromMenu(checkbox: HTMLElement | null) {
  const card = checkbox?.closest('[data-note-card-id]')
  const { card: origin = null } = noteMenu.get()
  if (!checkbox || !card?.contains(origin)) return
  if (isFocusElsewhere() && !card.contains(document.activeElement)) return
  checkbox.focus({ preventScroll: true })
  return () => {
    if (document.activeElement !== document.body) return
    card.querySelector<HTMLElement>('button[aria-haspopup="menu"]')?.focus({ preventScroll: true })
  }
}
