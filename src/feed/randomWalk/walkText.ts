import { attachmentKind } from '../../attachments/previews/attachmentKind.ts'
import type { Note } from '../../contracts/notes/note.ts'
import { countWords, plainExcerpt as excerptOf } from '../../contracts/notes/noteExcerpt.ts'
import { firstLine } from '../../contracts/notes/noteTitle.ts'
import { translations } from '../../texts/translations.ts'

const headingLength = 72

/** The title of a note, else its first line of text without markup. */
export function walkHeading({ title, content }: Pick<Note, 'title' | 'content'>): string {
  if (title?.trim()) return title.trim()
  const line = firstLine(content, ' ') || translations.t('untitled-quenz')
  // By code points, or half an emoji could remain.
  return [...line.slice(0, 2 * headingLength)].slice(0, headingLength).join('')
}

/** The text of a note in one line. */
export const plainExcerpt = ({ content }: Pick<Note, 'content'>): string =>
  excerptOf(content, { code: translations.t('code-snippet'), picture: translations.t('picture') })

/** Characters or words that people read in a minute. */
const readingSpeed = 420

/** The length of a note, and the whole minutes that it takes to read. */
export function readingMeasure({ content }: Pick<Note, 'content'>) {
  const units = countWords(content)
  return { units, minutes: Math.max(1, Math.ceil(units / readingSpeed)) }
}

export const imageAttachments = ({ attachments }: Pick<Note, 'attachments'>) =>
  attachments.filter((file) => attachmentKind(file) === 'image')

/** Whether a note is a few words without structure, which are set larger. */
export const isShort = ({ content }: Pick<Note, 'content'>) =>
  content.length <= 140 && !/\n|!\[|<|^(?:#|- |>|\|)/.test(content.trim())
