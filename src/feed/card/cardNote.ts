import type { LegacyNote } from '../../contracts/legacyNote.ts'
import type { UserConfig } from '../../contracts/userConfig.ts'
import { noteTitle } from '../noteText/noteTitle.ts'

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
  return {
    ...note,
    title: noteTitle(note.title, note.content),
    isBlog: forceBlog || size === 'article',
    isFoldable: !forceBlog && size === 'collapsed',
  }
}

/** How a card shows a text of this length. The settings are passed as they were stored. */
export function cardSizeClass(length: number, collapseSetting: unknown, articleSetting: unknown) {
  const { collapse, article } = cardLengthThresholds(collapseSetting, articleSetting)
  if (length >= article) return 'article'
  return length >= collapse ? 'collapsed' : 'normal'
}

/** In characters. */
const defaultLengths = { collapse: 300, article: 1000 }
/** An article must be at least this much longer than a collapsed note. */
const minimumGap = 100

export function cardLengthThresholds(collapseSetting: unknown, articleSetting: unknown) {
  const own = { collapse: Math.round(Number(collapseSetting)), article: Math.round(Number(articleSetting)) }
  const collapse = Number.isFinite(own.collapse) ? Math.max(own.collapse, 1) : defaultLengths.collapse
  const article = Number.isFinite(own.article) ? own.article : defaultLengths.article
  return { collapse, article: Math.max(article, collapse + minimumGap) }
}
