import { hashtagPath, hashtagPattern } from '../../contracts/hashtags/hashtags.ts'

/** Every hashtag of a text, with its path. */
export const HASHTAG_PATTERN = hashtagPattern

/** Every hashtag behind a backslash that escapes it, with its path. */
export const ESCAPED_HASHTAG_PATTERN = new RegExp(String.raw`(?<=(?<!\\)(?:\\\\)*)\\#(${hashtagPath})`, 'g')

interface TextNode {
  text: string
}

interface TagNode {
  type: 'tag'
  path: string
  children: [TextNode]
}

/** Parts a text into what stands around its hashtags and the hashtags themselves. */
export function splitHashtags(text: string): (TextNode | TagNode)[] {
  const nodes: (TextNode | TagNode)[] = []
  let done = 0
  let inElement = false
  let lookedAt = 0
  for (const { 0: hashtag, 1: path = '', index } of text.matchAll(HASHTAG_PATTERN)) {
    for (; lookedAt < index; lookedAt++) {
      if (text[lookedAt] === '<') inElement = true
      else if (text[lookedAt] === '>') inElement = false
    }
    if (inElement) continue
    if (index > done) nodes.push({ text: text.slice(done, index) })
    nodes.push({ type: 'tag', path, children: [{ text: '' }] })
    done = index + hashtag.length
  }
  if (done < text.length || nodes.length === 0) nodes.push({ text: text.slice(done) })
  return nodes
}
