import { toJS } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { fullscreenComments } from '../../notes/comments/noteComments.ts'
import { FullscreenEditor } from '../../screens/fullscreenPreload.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'

interface FullscreenNoteProps {
  onOpenChange: (isOpen: boolean) => void
}

function OpenedNote({ onOpenChange }: FullscreenNoteProps) {
  const [note] = useState(() => toJS(RootStore.Get(QuenzoStore).curSelectedNote))
  const [scrollToComments] = useState(() => fullscreenComments.get())
  useEffect(() => fullscreenComments.set(false), [])
  return (
    note && (
      <FullscreenEditor
        quenzoItem={note}
        isOpen
        scrollToComments={scrollToComments}
        onClose={() => onOpenChange(false)}
      />
    )
  )
}

/** The note that was opened in fullscreen. It is independent of its card, which may unmount. */
export const FullscreenNote = observer(function FullscreenNote(props: FullscreenNoteProps) {
  const { fullscreenEditorNoteId: id } = RootStore.Get(QuenzoStore)
  return id && <OpenedNote key={id} {...props} />
})
