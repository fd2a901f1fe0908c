const blank = String.raw`\s\u200B-\u200D\u2060\uFEFF`
const segment = `[^${blank}#/.,;:!?*<>"'=。，、；：！？]+`

/** What may follow the "#" of a hashtag, as the source of a pattern. */
export const hashtagPath = `${segment}(?:/${segment})*`

/** Every hashtag of a plain text, with its path. A "#" inside a word starts none. */
export const hashtagPattern = new RegExp(`(?<=^|[${blank}])#(${hashtagPath})`, 'g')

/** A longer path is refused wherever somebody names a tag: nobody could list or rename such a one. */
export const longestTagPath = 512

/** The hashtags of a text in order, "#" included. What stands in an HTML tag is no text. */
export function extractHashtags(text: string): string[] {
  // A "<" behind the last ">" closes nowhere: looking for its end from each one takes minutes on a hostile text.
  const tagsEnd = text.lastIndexOf('>') + 1
  const readable =
    text.slice(0, tagsEnd).replace(/<[^>]*>/g, (tag) => ' '.repeat(tag.length)) + text.slice(tagsEnd)
  return Array.from(readable.matchAll(hashtagPattern), ([hashtag]) => hashtag)
}
