import { useEffect, useEffectEvent, useState } from 'react'
import { createPath, type Navigator, Router, type To } from 'react-router'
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

const addressOf = (to: To) => (typeof to === 'string' ? to : createPath(to))

/** A public page has none of the application's other pages: a link to one loads it. */
const pageLoads: Navigator = {
  createHref: addressOf,
  go: (steps) => window.history.go(steps),
  push: (to) => window.location.assign(addressOf(to)),
  replace: (to) => window.location.replace(addressOf(to)),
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
    <Router navigator={pageLoads} location={window.location.pathname}>
      <FullscreenEditor quenzoItem={toLegacyNote(note)} isOpen startInEdit onClose={onClose} />
    </Router>
  )
}
