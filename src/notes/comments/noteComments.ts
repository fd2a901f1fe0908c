import { observable } from 'mobx'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { openInFullscreen } from '../card/openInFullscreen.ts'

/** By note: the panels that people have opened or closed below its card. */
const panels = observable.map<string, boolean>()

/** Whether the comments below a card are open. `isOpenAtFirst` holds until somebody has opened or closed them. */
export const areCommentsOpen = (noteId: string, isOpenAtFirst: boolean) => panels.get(noteId) ?? isOpenAtFirst

/** The note whose comment field takes the focus as soon as it is there. */
export const wantedField = observable.box<string>()

/** Whether the note that opens in fullscreen shows its comments at once. */
export const fullscreenComments = observable.box(false)

/** Opens or closes the comments below a card. An article shows them below its whole text. */
export function openComments(note: LegacyNote, isArticle: boolean, isOpen: boolean) {
  if (!isArticle) return void panels.set(note.id, !isOpen)
  fullscreenComments.set(true)
  openInFullscreen(note)
}
