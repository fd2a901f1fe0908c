import { withoutHiddenText } from '../notes/hiddenText.ts'
import { matchesOutsideCode } from '../notes/matchesOutsideCode.ts'
import { wordsIn } from '../notes/wordsIn.ts'
import { startOfText } from '../startOfText.ts'
import { articleText, startOfArticle } from './articleText.ts'
import type { SharedNote } from './publicShare.ts'

const longestDescription = 170

/** As long as a title can be. */
const longestHeading = 1000

/** The text of a heading without the signs of Markdown, which the tab of a browser and search engines would show. */
const shownHeading = (heading: string): string => articleText(`# ${heading}`)

/** In code, such a line is a comment. */
export const mainHeading = (text: string): RegExpExecArray | undefined =>
  matchesOutsideCode(text, /^#[^\S\n]+(.+)$/gm)[0]

const firstHeading = (content: string): string => {
  const [, heading = ''] = mainHeading(withoutHiddenText(content)) ?? []
  return startOfText(heading, longestHeading).trim()
}

/** What a link to the note is called: its title, or else its first heading. */
export const articleTitle = ({ title, content }: Pick<SharedNote, 'title' | 'content'>): string =>
  title || shownHeading(firstHeading(content))

/** The title that an article needs above its text, as imported notes do. Other texts begin with theirs. */
export function titleAboveText({ title, content }: Pick<SharedNote, 'title' | 'content'>): string {
  const heading = firstHeading(content)
  if (!title || title === heading || title === shownHeading(heading)) return ''
  return withoutHiddenText(content)
    .replace(/^[#\s]+/, '')
    .startsWith(title)
    ? ''
    : title
}

/** The beginning of the text that the page shows, without a first line that is the title, which previews show above it. */
export function articleDescription(note: Pick<SharedNote, 'title' | 'content'>): string {
  const title = articleTitle(note)
  const text = startOfArticle(withoutHiddenText(note.content)).trim()
  const [firstLine = ''] = text.split('\n', 1)
  const rest = title && articleText(firstLine) === title ? text.slice(firstLine.length) : text
  return startOfText(articleText(rest) || title, longestDescription)
}

/** Minutes, at least one: 450 Chinese or Japanese characters or 220 words each. */
export function readingMinutes(content: string): number {
  const { characters, words } = wordsIn(withoutHiddenText(content))
  return Math.max(1, Math.ceil(characters / 450 + words / 220))
}
