import { useEffect, useEffectEvent, useState } from 'react'
import { BrowserRouter } from 'react-router'
import { toLegacyNote } from '../../../contracts/notes/legacyNote.ts'
import type { Note } from '../../../contracts/notes/note.ts'
import { FullscreenEditor } from '../../../screens/fullscreenPreload.ts'
import { loadUserSession } from '../../../screens/loadUserSession.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { translations } from '../../../texts/translations.ts'
import { authClient } from '../../../transport/session/auth.ts'

interface PostEditorProps {
  note: Note
  onClose: () => void
}

/** Opens the note of a post in the editor. Starts the user's session first, which public pages lack. */
export function PostEditor({ note, onClose }: PostEditorProps) {
  const [isReady, setReady] = useState(false)
  const fail = useEffectEvent(() => {
    RootStore.Get(ToastPlugin).error(translations.t('check-network-and-retry'))
    onClose()
  })
  useEffect(() => {
    let isCurrent = true
    async function begin() {
      const [{ data }, { beginUserSession }] = await Promise.all([authClient.getSession(), loadUserSession()])
      // Without a session, the client resolves to null instead of rejecting.
      if (!data) throw new Error('No session')
      await beginUserSession(data.user)
      if (isCurrent) setReady(true)
    }
    begin().catch(() => {
      if (isCurrent) fail()
    })
    return () => {
      isCurrent = false
    }
  }, [])
  if (!isReady) return null
  return (
    <BrowserRouter>
      <FullscreenEditor quenzoItem={toLegacyNote(note)} isOpen startInEdit onClose={onClose} />
    </BrowserRouter>
  )
}
