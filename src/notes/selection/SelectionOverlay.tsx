import { observer } from 'mobx-react-lite'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'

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
  return (
    // biome-ignore lint/a11y/useSemanticElements: an input would keep a selection rectangle from starting here
    <div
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
