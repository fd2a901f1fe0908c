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

/** The note that was opened in fullscreen. It is independent of its card, which may unmount. */
export const FullscreenNote = observer(function FullscreenNote() {
  const { fullscreenEditorNoteId: id } = RootStore.Get(QuenzoStore)
  return id && <OpenedNote key={id} />
})
