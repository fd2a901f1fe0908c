const blank = String.raw`\s\u200B-\u200D\u2060\uFEFF`
const letters = `[^${blank}#/.,;:!?*<>"'=。，、；：！？]+`
/** Joiners belong to Persian and Hindi words, and to emoji such as families. */
const segment = String.raw`${letters}(?:[\u200C\u200D]+${letters})*`

/** RegExp source of what may follow the "#" of a hashtag. */
export const hashtagPath = `${segment}(?:/${segment})*`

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
