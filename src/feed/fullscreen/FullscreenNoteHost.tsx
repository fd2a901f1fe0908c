import { observer } from 'mobx-react-lite'
import { FullscreenEditor } from '../../screens/fullscreenPreload.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { onDemand } from '../../ui/onDemand.tsx'

const FullscreenNote = onDemand(async () => {
  const { FullscreenNote } = await import('./FullscreenNote.tsx')
  await FullscreenEditor.preload()
  return FullscreenNote
})

/** Loads what shows a note in fullscreen. */
export const FullscreenNoteHost = observer(function FullscreenNoteHost() {
  const store = RootStore.Get(QuenzoStore)
  const close = () => {
    store.fullscreenEditorNoteId = null
  }
  return <FullscreenNote isOpen={store.fullscreenEditorNoteId !== null} onOpenChange={close} />
})
