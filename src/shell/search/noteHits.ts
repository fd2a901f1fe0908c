import { withoutHiddenText } from '../../contracts/notes/hiddenText.ts'
import type { Note } from '../../contracts/notes/note.ts'
import { withoutTags } from '../../contracts/notes/withoutTags.ts'
import { placeInText, searchable } from '../../contracts/searchable.ts'
import { shownLines } from '../../notes/noteText/shownLines.ts'

/** Behind a hashtag, a space without width keeps the text apart. It only shows where hashtags have their own look. */
export const separateHashtags = (text: string): string => text.replace(/(?<=#[^\s\u200B]+)\u200B/g, ' ')

/** Replaces Markdown marks and line breaks with spaces. */
const stripMarkdownMarks = (text: string): string =>
  separateHashtags(text)
    .replace(/\\([!-/:-@[-`{-~])|[#*_>`~[\]]/g, (_, escaped?: string) => escaped ?? ' ')
    .replace(/\s+/g, ' ')
    .trim()

/** The lines of a note that have text. */
const linesOf = (content: string) =>
  [...shownLines(withoutTags(withoutHiddenText(content)))]
    .map(({ text, isCode }) => ({ text: stripMarkdownMarks(text), isCode }))
    .filter(({ text }) => text)

/** The text of a note in one line. */
export const plainText = (content: string): string =>
  linesOf(content)
    .map(({ text }) => text)
    .join(' ')

/** Uses the first line with words, and one of code only if there is no other: a note may begin with a rule or a diagram. */
export function noteTitleOrFirstLine(
  { title, content }: Pick<Note, 'title' | 'content'>,
  fallback: string,
): string {
  if (title?.trim()) return title.trim()
  const lines = linesOf(content)
  const named = lines.filter(({ text }) => /[\p{L}\p{N}]/u.test(text))
  const line = named.find(({ isCode }) => !isCode) ?? named[0] ?? lines[0]
  return line?.text ?? fallback
}

interface TextRun {
  text: string
  highlighted: boolean
}

const wordsOf = (query: string) =>
  [...new Set(searchable(query).split(/\s+/).filter(Boolean))].sort((a, b) => b.length - a.length)

const escapePattern = (word: string) => word.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')

/** Splits a text at the words of the query, longer words first. Finds them as the service does. */
export function splitHighlights(text: string, query: string): TextRun[] {
  const words = wordsOf(query)
  if (words.length === 0) return [{ text, highlighted: false }]
  const pattern = new RegExp(words.map(escapePattern).join('|'), 'g')
  const runs: TextRun[] = []
  let done = 0
  for (const { 0: word, index } of searchable(text).matchAll(pattern)) {
    const from = placeInText(text, index)
    // One letter may contain several, such as "ß".
    const to = Math.max(placeInText(text, index + word.length), from + 1)
    if (from < done) continue
    runs.push({ text: text.slice(done, from), highlighted: false })
    runs.push({ text: text.slice(from, to), highlighted: true })
    done = to
  }
  runs.push({ text: text.slice(done), highlighted: false })
  return runs.filter((run) => run.text)
}

/** How much of a note's text its title repeats: the first line, or nothing. */
export const repeatedLength = (title: string, content: string): number =>
  linesOf(content)[0]?.text === title ? title.length : 0

/** Letters of a title that also fit on a phone. */
const shownTitle = 40

const lead = 40
const longestSnippet = 240

/** The part of a text around the first word of the query that the title above it doesn't show. */
export function searchSnippet(text: string, query: string, repeated = 0): string {
  const folded = searchable(text)
  const shown = searchable(text.slice(0, Math.min(repeated, shownTitle)))
  const places = wordsOf(query)
    .map((word) => folded.indexOf(word, shown.length))
    .filter((place) => place >= 0)
  // The exact place takes a while in a long text, and is nearly always the same.
  const exact = (place: number) => (folded.length === text.length ? place : placeInText(text, place))
  const first = places.length > 0 ? exact(Math.min(...places)) : repeated
  const earliest = first < repeated ? 0 : repeated
  const from = Math.max(earliest, first - lead)
  // Starts at a word, if there is one nearby.
  const start = from === earliest ? from : text.indexOf(' ', from) + 1 || from
  const begin = start > from + lead ? from : start
  return (begin > earliest ? '…' : '') + text.slice(begin, begin + longestSnippet).trimStart()
}
