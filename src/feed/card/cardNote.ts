import type { LegacyNote } from '../../contracts/legacyNote.ts'
import type { UserConfig } from '../../contracts/userConfig.ts'
import { noteTitle } from '../noteText/noteTitle.ts'
import { cardSizeClass } from './cardLength.ts'

/** A note as its card shows it. */
export interface CardNote extends LegacyNote {
  /** What it is called: by its writer, else by its first line. */
  title: string
  /** It shows as an article: its cover or beginning, and the rest on a page of its own. */
  isBlog: boolean
  /** Only its beginning shows until somebody wants the rest. */
  isFoldable: boolean
}

interface CardNoteOptions {
  /** Every note shows as an article. */
  forceBlog: boolean
  /** On the page of one shared note, people came to read all of it. */
  isSharePage: boolean
  config: UserConfig | null
}

/** How a card shows a text, by the user's settings. */
export function sizeClassOf(content: string, config: UserConfig | null) {
  const { textCollapseLength, articleLengthThreshold, textFoldLength } = config ?? {}
  return cardSizeClass(content.length, textCollapseLength, articleLengthThreshold ?? textFoldLength)
}

export function cardNote(note: LegacyNote, { forceBlog, isSharePage, config }: CardNoteOptions): CardNote {
  const size = isSharePage ? 'normal' : sizeClassOf(note.content, config)
  return {
    ...note,
    title: noteTitle(note.title, note.content),
    isBlog: forceBlog || size === 'article',
    isFoldable: !forceBlog && size === 'collapsed',
  }
}
