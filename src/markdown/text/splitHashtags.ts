import { composed } from '../../contracts/composed.ts'
import { hashtagPath, hashtagPattern } from '../../contracts/tags/hashtags/hashtags.ts'

/** Matches hashtags. The first group is the path. */
export const HASHTAG_PATTERN = hashtagPattern

/** Matches hashtags that are escaped by a backslash. The first group is the path. */
export const ESCAPED_HASHTAG_PATTERN = new RegExp(String.raw`(?<=(?<!\\)(?:\\\\)*)\\#(${hashtagPath})`, 'g')

interface TextNode {
  text: string
}

interface TagNode {
  type: 'tag'
  path: string
  children: [TextNode]
}

/** Splits a text into hashtags and the text between them. */
export function splitHashtags(text: string): (TextNode | TagNode)[] {
  const nodes: (TextNode | TagNode)[] = []
  let done = 0
  let isInHtmlTag = false
  let scanned = 0
  for (const { 0: hashtag, 1: path = '', index } of text.matchAll(HASHTAG_PATTERN)) {
    for (; scanned < index; scanned++) {
      // Behind "I <3 you", tags are tags.
      if (text[scanned] === '<') isInHtmlTag = /[a-z/]/i.test(text[scanned + 1] ?? '')
      else if (text[scanned] === '>') isInHtmlTag = false
    }
    if (isInHtmlTag) continue
    if (index > done) nodes.push({ text: text.slice(done, index) })
    nodes.push({ type: 'tag', path: composed(path), children: [{ text: '' }] })
    done = index + hashtag.length
  }
  if (done < text.length || nodes.length === 0) nodes.push({ text: text.slice(done) })
  return nodes
}
