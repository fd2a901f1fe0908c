import type { DatabaseSync, SQLOutputValue } from 'node:sqlite'
import { TRPCError } from '@trpc/server'
import { composed } from '../../src/contracts/composed.ts'
import { withoutHiddenText } from '../../src/contracts/notes/hiddenText.ts'
import { countWords } from '../../src/contracts/notes/noteExcerpt.ts'
import { hasLink, hasTodo } from '../../src/contracts/notes/noteTraits.ts'
import { isMarkup } from '../../src/contracts/notes/withoutRemarks.ts'
import { withoutTags } from '../../src/contracts/notes/withoutTags.ts'
import { searchable, wordPattern } from '../../src/contracts/searchable.ts'
import { extractHashtags } from '../../src/contracts/tags/hashtags/hashtags.ts'
import { tagRowsOf } from './tagRowsOf.ts'

const comments = /<!--[^<>]*-->/g

/** Of files and notes. */
const addresses = /\/(?:api\/file\/|detail\?id=)[\da-f-]{32,}(?:\.\w+)?/g

/**
 * Without markup: who searches for "Mark" or "file" doesn't mean all notes with highlighted words or pictures, and mail
 * addresses that are no links have a comment inside. The editor escapes `snake_case` as `snake\_case`, and Chinese phrases
 * have no spaces around a bold word or a link. Both forms are searchable, since code contains these signs too.
 */
function searchText(title: string, content: string) {
  const text = withoutTags(`${title}\n${content}`)
    .replace(comments, (comment) => (isMarkup(comment) ? '' : comment))
    .replace(addresses, '')
  const shown = text.replace(escapesAndMarks, '$1')
  return startOfIndex(shown === text ? text : `${text}\n${shown}`)
}

/** Single signs stand for phrases of up to eighteen letters. What is much longer than its text needs no complete index. */
function startOfIndex(text: string): string {
  const atOnce = 50_000
  let index = ''
  for (let from = 0; from < text.length && index.length <= 2 * text.length; from += atOnce) {
    index += searchable(text.slice(from, from + atOnce))
  }
  return index
}

const escapesAndMarks = /\\([!-/:-@[-`{-~])|\]\([^()\s]*\)|[*~`[]/g

/** Registers the functions that derive data from a note's text, for queries and migrations. */
export function addNoteFunctions(database: DatabaseSync) {
  const options = { deterministic: true }
  database.function('hasLink', options, (content) => Number(hasLink(String(content))))
  database.function('hasTodo', options, (content) => Number(hasTodo(String(content))))
  database.function('countWords', options, (content) => countWords(String(content)))
  // SQLite's LIKE is case-insensitive for ASCII only.
  database.function('foldCase', options, (text) => searchable(String(text)))
  database.function('searchText', options, (title, content) =>
    searchText(String(title ?? ''), String(content)),
  )
  database.function('tagRows', options, (content) => JSON.stringify(tagRowsOf(String(content))))
  database.function('tagWithin', options, (path) => extractHashtags(`#${path}`)[0]?.slice(1) ?? null)
  database.function('composed', options, (text) => composed(String(text)))
  database.function('withoutHiddenText', options, (content) => shownText(String(content)))
  database.function('searchRank', options, (text, words) => searchRank(String(text), String(words)))
  database.function('holdsFigure', options, (text, word) =>
    Number(patternOf(String(word)).test(String(text))),
  )
  addSearchLimit(database)
}

/** By the whole text, the oldest first. */
const shownTexts = new Map<string, string>()
const mostShownTexts = 10

/** Kept for the next picture of a shared note: each asks, and nobody else is answered while a long text is read. */
function shownText(content: string): string {
  const known = shownTexts.get(content)
  if (known !== undefined) return known
  const text = withoutHiddenText(content)
  const [oldest = ''] = shownTexts.size < mostShownTexts ? [] : shownTexts.keys()
  shownTexts.delete(oldest)
  shownTexts.set(content, text)
  return text
}

/**
 * Notes called exactly like the search come first, then those with all words in their title, and of all others the whole
 * words. Without a title, the first line counts.
 */
function searchRank(text: string, words: string): number {
  const [title = ''] = text.trimStart().split('\n', 1)
  const wanted: string[] = JSON.parse(words)
  const isInTitle = wanted.every((word) => title.includes(word))
  const isTitle = isInTitle && title.split(/\s+/).every((word) => wanted.includes(word) || !letter.test(word))
  const hasWholeWords = wanted.every((word) => hasWholeWord(text, word))
  return 4 * Number(isTitle) + 2 * Number(isInTitle) + Number(hasWholeWords)
}

let latest = { word: '', pattern: /(?:)/ }

/** Kept for the next note: compiling it takes longer than the search. */
function patternOf(word: string): RegExp {
  if (word !== latest.word) latest = { word, pattern: new RegExp(wordPattern(word)) }
  return latest.pattern
}

const letter = /[\p{L}\p{N}]/u

function hasWholeWord(text: string, word: string): boolean {
  let at = text.indexOf(word)
  while (at >= 0 && (letter.test(text.charAt(at - 1)) || letter.test(text.charAt(at + word.length)))) {
    at = text.indexOf(word, at + 1)
  }
  return at >= 0
}

/** Milliseconds for a search: nobody else is answered meanwhile. */
const patience = 1500

/** Registers a function that ends a search that takes too long. Each search calls it with an id of its own. */
function addSearchLimit(database: DatabaseSync) {
  let current: SQLOutputValue = null
  let end = 0
  database.function('requireTime', (search) => {
    // The time counts from the first call: a search may have waited for the database.
    if (search !== current) end = performance.now() + patience
    current = search
    if (performance.now() < end) return 0
    throw new TRPCError({
      code: 'BAD_REQUEST',
      message: 'This search takes too long. Search for fewer words.',
    })
  })
}
