import { withoutHiddenText } from '../../contracts/notes/hiddenText.ts'
import type { Note } from '../../contracts/notes/note.ts'

/** Replaces Markdown marks and line breaks with spaces. */
export const stripMarkdownMarks = (text: string): string =>
  text
    .replace(/\\([!-/:-@[-`{-~])|[#*_>`~[\]]/g, (_, escaped?: string) => escaped ?? ' ')
    .replace(/\s+/g, ' ')
    .trim()

/** Uses the first line with words: a note may begin with a rule or a fence. */
export function noteTitleOrFirstLine(
  { title, content }: Pick<Note, 'title' | 'content'>,
  fallback: string,
): string {
  if (title?.trim()) return title.trim()
  const text = withoutHiddenText(content)
  const lines = text.split('\n').map(stripMarkdownMarks)
  return lines.find((line) => /[\p{L}\p{N}]/u.test(line)) || stripMarkdownMarks(text) || fallback
}

interface TextRun {
  text: string
  highlighted: boolean
}

const wordsOf = (query: string) =>
  [...new Set(query.trim().split(/\s+/).filter(Boolean))].sort((a, b) => b.length - a.length)

const escapePattern = (word: string) => word.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')

/** Splits a text at the words of the query, longer words first. */
export function splitHighlights(text: string, query: string): TextRun[] {
  const words = wordsOf(query)
  if (words.length === 0) return [{ text, highlighted: false }]
  const pattern = new RegExp(`(${words.map(escapePattern).join('|')})`, 'gi')
  const known = new Set(words.map((word) => word.toLocaleLowerCase()))
  return text
    .split(pattern)
    .filter(Boolean)
    .map((run) => ({ text: run, highlighted: known.has(run.toLocaleLowerCase()) }))
}

const lead = 40
const longestSnippet = 240

/** The part of a text around the first word of the query. */
export function searchSnippet(text: string, query: string): string {
  const lower = text.toLocaleLowerCase()
  const places = wordsOf(query)
    .map((word) => lower.indexOf(word.toLocaleLowerCase()))
    .filter((place) => place >= 0)
  const from = places.length > 0 ? Math.max(0, Math.min(...places) - lead) : 0
  // Starts at a word, if there is one nearby.
  const start = from === 0 ? 0 : text.indexOf(' ', from) + 1 || from
  const begin = start > from + lead ? from : start
  return (begin > 0 ? '…' : '') + text.slice(begin, begin + longestSnippet)
}
