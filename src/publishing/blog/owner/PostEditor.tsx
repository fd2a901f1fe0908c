import { useEffect, useEffectEvent, useState } from 'react'
import { BrowserRouter } from 'react-router'
import { toLegacyNote } from '../../../contracts/notes/legacyNote.ts'
import type { Note } from '../../../contracts/notes/note.ts'
import { FullscreenEditor } from '../../../screens/fullscreenPreload.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { translations } from '../../../texts/translations.ts'
import { beginOwnerSession } from './beginOwnerSession.ts'

interface PostEditorProps {
  note: Note
  onClose: () => void
}

/** Opens the note of a post in the editor. */
export function PostEditor({ note, onClose }: PostEditorProps) {
  const [isReady, setReady] = useState(false)
  const fail = useEffectEvent(() => {
    RootStore.Get(ToastPlugin).error(translations.t('check-network-and-retry'))
    onClose()
  })
  useEffect(() => {
    let isCurrent = true
    beginOwnerSession().then(
      () => isCurrent && setReady(true),
      () => isCurrent && fail(),
    )
    return () => {
      isCurrent = false
    }
  }, [])
  if (!isReady) return null
  return (
    <BrowserRouter>
      <FullscreenEditor quenzoItem={toLegacyNote(note)} isOpen startInEdit isPost onClose={onClose} />
    </BrowserRouter>
  )
}
