import { closingMarks, openingMarks, sentenceMarks } from '../../sentenceMarks.ts'

const blank = String.raw`\s\u200B-\u200D\u2060\uFEFF`
/** Joiners stand in Persian and Hindi words, and in emoji such as families, "’" in French and Ukrainian words. */
const inWord = String.raw`\u200C\u200D‘’`
const end = String.raw`\s\u200B\u2060\uFEFF#/.,;:!?*<>"'=${sentenceMarks}${openingMarks}${closingMarks}`
const within = `[^${end}]`
const letter = `[^${end}${inWord}]`
const pair = (inner: string) => `[${openingMarks}]${inner}+[${closingMarks}]`
/** Brackets belong to a word as a pair, as in "《三体》". A single one belongs to the sentence around it. */
const inBrackets = `(?:${pair(`(?:${within}|${pair(within)})`)}|„${within}+“)`
const letterOrPair = `(?:${letter}|${inBrackets})`
/** RegExp source of what may stand anywhere in a level of a tag's path. */
export const hashtagWord = `${letterOrPair}(?:[${inWord}]*${letterOrPair})*`

/** A tag that begins with a single mark, such as "#’90s" or "#《三体：死神永生》", would be lost without it. */
const segment = `(?:[»”]${within}+[«”]|[${openingMarks}‘’]*?${hashtagWord})`

/** RegExp source of what may follow the "#" of a hashtag. */
export const hashtagPath = `${segment}(?:/${segment})*`

const begun = `[${openingMarks}‘’]*|[»”]${within}*`
/** RegExp source of what may still become such a path while somebody types it. */
export const unfinishedPath = `(?:${begun}|${hashtagPath}[/${inWord}]?(?:[${openingMarks}]+${within}*)?)`

/** Matches the hashtags of a plain text and captures their paths. A "#" inside a word starts none. */
export const hashtagPattern = new RegExp(`(?<=^|[${blank}])#(${hashtagPath})`, 'g')

/** Inputs reject longer paths, so such a tag could be neither listed nor renamed. */
export const longestTagPath = 512

/** Returns the hashtags of a text in order, "#" included. Ignores the inside of HTML tags. */
export function extractHashtags(text: string): string[] {
  // No "<" after the last ">" can close, and searching from each one would take quadratic time.
  const tagsEnd = text.lastIndexOf('>') + 1
  const readable =
    text.slice(0, tagsEnd).replace(/<[^>]*>/g, (tag) => ' '.repeat(tag.length)) + text.slice(tagsEnd)
  return Array.from(readable.matchAll(hashtagPattern), ([hashtag]) => hashtag)
}
