import { toJS } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { FullscreenEditor } from '../../screens/fullscreenPreload.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'

function OpenedNote() {
  const notes = RootStore.Get(QuenzoStore)
  const [note] = useState(() => toJS(notes.curSelectedNote))
  const close = () => {
    notes.fullscreenEditorNoteId = null
  }
  return note && <FullscreenEditor quenzoItem={note} isOpen onClose={close} />
}

/** The note that somebody opened from its card. It stays when its card goes, because the list changed or was left. */
export const FullscreenNote = observer(function FullscreenNote() {
  const { fullscreenEditorNoteId: id } = RootStore.Get(QuenzoStore)
  return id && <OpenedNote key={id} />
})
