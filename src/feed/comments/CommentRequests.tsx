import { useEffect } from 'react'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { cardNote } from '../card/cardNote.ts'
import { feedConfig } from '../view/feedConfig.ts'
import { areCommentsOpen, openComments } from './noteComments.ts'

/** Opens the comments of a card when its menu asks for them. One listener serves all cards. */
export function CommentRequests() {
  useEffect(() => {
    function onRequest(event: Event) {
      const note = RootStore.Get(QuenzoStore).curSelectedNote
      const noteId = event instanceof CustomEvent ? event.detail?.noteId : undefined
      // The page of a single note shows them anyway.
      if (!note || note.id !== noteId || window.location.pathname === '/detail') return
      const { isBlog } = cardNote(note, { forceBlog: false, isSharePage: false, config: feedConfig() })
      openComments(note, isBlog, areCommentsOpen(note.id, false))
    }
    window.addEventListener('quenzo:open-comments', onRequest)
    return () => window.removeEventListener('quenzo:open-comments', onRequest)
  }, [])
  return null
}
