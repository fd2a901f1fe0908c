import { withoutHiddenText } from '../../contracts/notes/hiddenText.ts'
import type { Note } from '../../contracts/notes/note.ts'
import { lineText } from '../../contracts/notes/noteTitle.ts'
import { type ShownLine, shownLines } from '../../contracts/notes/shownLines.ts'
import { withoutTags } from '../../contracts/notes/withoutTags.ts'
import { placeInText, searchable, searchWords, wordPattern } from '../../contracts/searchable.ts'
import { hashtagPattern } from '../../contracts/tags/hashtags/hashtags.ts'
import { findFirstHit } from '../../markdown/text/findFirstHit.ts'

/** Links to other sites. People search for their addresses, and see them below the title. */
const link = /(?<!!)\[([^[\]]*)\]\((?!\/)([^()]*(?:\([^()]*\)[^()]*)*)\)/g

/** A line as elsewhere, but hashtags are words. */
const textOf = (line: ShownLine) =>
  line.isCode ? lineText(line) : lineText(line).replace(hashtagPattern, '$1')

/**
 * What a hit shows of a note. Without a title, it is called by its first line with words, and by one of code only if there is
 * no other: a note may begin with a rule or a diagram.
 */
export function noteTexts({ title, content }: Pick<Note, 'title' | 'content'>, untitled: string) {
  const lines = [...shownLines(withoutTags(withoutHiddenText(content)))]
    .map((line) => {
      const text = line.isCode ? line.text : line.text.replace(link, '$1 ($2)')
      return { source: line, isCode: line.isCode, text: textOf({ ...line, text }) }
    })
    .filter(({ text }) => text)
  const named = lines.filter(({ text }) => /[\p{L}\p{N}]/u.test(text))
  const line = named.find(({ isCode }) => !isCode) ?? named[0] ?? lines[0]
  const shownTitle = title?.trim() || (line && textOf(line.source)) || untitled
  return {
    title: shownTitle,
    text: lines.map(({ text }) => text).join(' '),
    /** How much of the text the title repeats: the first line, or nothing. */
    repeated: shownTitle === lines[0]?.text ? shownTitle.length : 0,
  }
}

export const noteTitleOrFirstLine = (...note: Parameters<typeof noteTexts>): string =>
  noteTexts(...note).title

interface TextRun {
  text: string
  highlighted: boolean
}

const wordsOf = (query: string) => searchWords(query).sort((a, b) => b.length - a.length)

/** Splits a text at the words of the query, longer words first. Finds them as the service does. */
export function splitHighlights(text: string, query: string): TextRun[] {
  const words = wordsOf(query)
  if (words.length === 0) return [{ text, highlighted: false }]
  const pattern = new RegExp(words.map(wordPattern).join('|'), 'g')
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

/** Letters of a title that also fit on a phone. */
const longestShownTitle = 40

const lead = 40
const longestSnippet = 240

/** The part of a text around the first hit of the query that the title above it doesn't show. */
export function searchSnippet(text: string, query: string, repeated = 0): string {
  const [first] = findFirstHit(text, query, Math.min(repeated, longestShownTitle)) ?? [repeated]
  const earliest = first < repeated ? 0 : repeated
  const from = Math.max(earliest, first - lead)
  // Starts at a word, if there is one nearby.
  const start = from === earliest ? from : text.indexOf(' ', from) + 1 || from
  const begin = start > from + lead ? from : start
  return (begin > earliest ? '…' : '') + text.slice(begin, begin + longestSnippet).trimStart()
}
