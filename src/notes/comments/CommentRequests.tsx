import { useEffect } from 'react'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { noteMenu } from '../menu/noteMenu.ts'
import { onCommentRequest } from './commentRequest.ts'
import { areCommentsOpen, openComments, wantedField } from './noteComments.ts'

/** Opens the comments of a card when its menu asks for them. One listener serves all cards. */
export function CommentRequests() {
  useEffect(() => onCommentRequest(openSelected), [])
  return null
}

function openSelected(noteId: unknown) {
  const note = RootStore.Get(QuenzoStore).curSelectedNote
  const { card } = noteMenu.get()
  // The page of a single note shows them anyway.
  if (!note || note.id !== noteId || card?.closest('.whole-note')) return
  // Some lists show short notes as articles, too.
  const isArticle = Boolean(card?.closest('[data-note-card-id]')?.querySelector('[data-article]'))
  const isOpen = !isArticle && areCommentsOpen(note.id, false)
  if (!isOpen) wantedField.set(note.id)
  openComments(note, isArticle, isOpen)
}
