import { blockTags } from './blockTags.ts'
import { decodeReferences } from './decodeReferences.ts'
import { matchesOutsideCode } from './matchesOutsideCode.ts'

const inline = 'date|toggle|u|mark|kbd|sub|sup|span'
const others = ['img', 'br', ...blockTags].join('|')
const tag = new RegExp(`(?<!\\\\)</?(?:(${inline})|${others})(?: [^<>]*)?/?>`, 'g')

/** What people read of a picture, a file, a day or an App, and where a player is from. The last are the words of a caption. */
const words =
  /(?:\s(?:alt|title|name|value|fallbackTitle|fallbackSummary)=|^<media_embed src=)"([^"]*)"|&quot;text&quot;:&quot;(.*?)(?<!&#x5C;)&quot;/g

const wordsOf = (tag: string) =>
  decodeReferences(Array.from(tag.matchAll(words), ([, value, caption]) => value ?? caption).join(' '))

/** Replaces the tags that the editor writes by their words. In code, the same tags are somebody's words. */
export function withoutTags(markdown: string): string {
  const places = new Set(matchesOutsideCode(markdown, tag).map(({ index }) => index))
  return markdown.replace(tag, (found, isInline: string | undefined, place: number) => {
    if (!places.has(place)) return found
    // Marks can begin within a word.
    return isInline ? wordsOf(found) : ` ${wordsOf(found)} `
  })
}
