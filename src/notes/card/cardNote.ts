import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { noteTitle } from '../../contracts/notes/noteTitle.ts'
import type { UserConfig } from '../../contracts/settings/userConfig.ts'
import { cardSizeClass } from '../../stores/notes/cardSize.ts'

/** A note with what its card shows of it. */
export interface CardNote extends LegacyNote {
  /** Its own title, else its first line. */
  title: string
  /** The card is an article: a cover or preview that links to the full text. */
  isBlog: boolean
  /** The text is collapsed until somebody expands it. */
  isFoldable: boolean
}

interface CardNoteOptions {
  /** Shows every note as an article. */
  forceBlog: boolean
  /** The page of a single shared note shows all of its text. */
  isSharePage: boolean
  config: UserConfig | null
}

export function cardNote(note: LegacyNote, { forceBlog, isSharePage, config }: CardNoteOptions): CardNote {
  const { textCollapseLength, articleLengthThreshold, textFoldLength } = config ?? {}
  const size = isSharePage
    ? 'normal'
    : cardSizeClass(note.content.length, textCollapseLength, articleLengthThreshold ?? textFoldLength)
  // An article's card links to its page, which a note has only in the service.
  const isBlog = forceBlog || (size === 'article' && !note.isOffline)
  return {
    ...note,
    title: noteTitle(note.title, note.content),
    isBlog,
    isFoldable: !isBlog && size !== 'normal',
  }
}
