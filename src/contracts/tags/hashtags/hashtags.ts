import { closingMarks, openingMarks, sentenceMarks } from '../../sentenceMarks.ts'

const blank = String.raw`\s\u200B-\u200D\u2060\uFEFF`
/** Joiners stand in Persian and Hindi words, and in emoji such as families, "’" in French and Ukrainian words. */
const inWord = String.raw`\u200C\u200D‘’`
const end = String.raw`\s\u200B\u2060\uFEFF#/.,;:!?*<>"'=${sentenceMarks}${openingMarks}${closingMarks}`
/** Brackets belong to a tag as a pair, as in "#《三体》". A single one belongs to the sentence around it. */
const inBrackets = `[${openingMarks}][^${end}]+[${closingMarks}“]`
const letter = `[^${end}${inWord}]`
const letters = `(?=${letter}|${inBrackets})${letter}*(?:${inBrackets}${letter}*)*`
/** RegExp source of one level of a tag's path. */
export const hashtagWord = `${letters}(?:[${inWord}]+${letters})*`

/** RegExp source of what may follow the "#" of a hashtag. */
export const hashtagPath = `${hashtagWord}(?:/${hashtagWord})*`

/** RegExp source of what may still become such a path while somebody types it. */
export const unfinishedPath = `(?:${hashtagPath}[/${inWord}]?)?(?:[${openingMarks}][^${end}]*)?`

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
