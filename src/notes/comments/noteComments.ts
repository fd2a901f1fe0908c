import { observable } from 'mobx'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import {
  changeMessageDraft,
  type MessageDraft,
  messageDraft,
  nextMessageDraft,
} from '../../stores/unsent/messageDrafts.ts'
import { selectNote } from '../menu/noteMenu.ts'

/** By note: the panels that people have opened or closed below its card. */
const panels = observable.map<string, boolean>()

const fieldOf = (noteId: string) => `comment ${noteId}`

/** What was written below a note and not sent. */
export const commentDraft = (noteId: string): MessageDraft => messageDraft(fieldOf(noteId))

/** What is left to send once a comment has arrived. */
export const nextCommentDraft = (noteId: string): MessageDraft => nextMessageDraft(fieldOf(noteId))

export const changeCommentDraft = (noteId: string, change: Partial<MessageDraft>) =>
  changeMessageDraft(fieldOf(noteId), change)

/** Whether the comments below a card are open. `isOpenAtFirst` holds until somebody has opened or closed them. */
export const areCommentsOpen = (noteId: string, isOpenAtFirst: boolean) => panels.get(noteId) ?? isOpenAtFirst

/** The note whose comment field takes the focus as soon as it is there. */
export const wantedField = observable.box<string>()

/** Whether the note that opens in fullscreen shows its comments at once. */
export const fullscreenComments = observable.box(false)

/** Opens or closes the comments below a card. An article shows them below its whole text. */
export function openComments(note: LegacyNote, isArticle: boolean, isOpen: boolean) {
  if (!isArticle) return void panels.set(note.id, !isOpen)
  selectNote(note)
  fullscreenComments.set(true)
  RootStore.Get(QuenzoStore).fullscreenEditorNoteId = note.id
}
