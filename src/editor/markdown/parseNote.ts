import { type Descendant, type TElement, TextApi, type TText } from 'platejs'
import { HASHTAG_PATTERN } from '../../markdown/text/splitHashtags.ts'
import { prepareMarkdownForEditor } from '../../markdown/text/unlinkedAutolinks.ts'
import type { EditorDocument, Mention } from '../document/document.ts'
import { normalizeEditorValue } from './normalizeEditorValue.ts'
import { parseMarkdown } from './parse/parseMarkdown.ts'
import { splitMarkdown } from './parse/splitMarkdown.ts'
import { deserializeMarkdownSafely, parseSafely } from './safeConversion.ts'

export const parseNote = (markdown: string): EditorDocument =>
  normalizeDocument(deserializeMarkdownSafely(markdown, parseMarkdown))

interface SplitNote {
  /** Parsed one after the other, they make up the document of the whole note. */
  parts: string[]
  parsePart(part: string): EditorDocument
}

/** Splits a long note, so that the first screenful can be shown before the rest is parsed. */
export function splitNote(markdown: string): SplitNote {
  const { parts, definitions } = splitMarkdown(prepareMarkdownForEditor(markdown))
  const parse = (part: string) => parseMarkdown(part, { definitions })
  return { parts, parsePart: (part) => normalizeDocument(parseSafely(part, parse)) }
}

const normalizeDocument = (document: EditorDocument) => normalizeEditorValue(convertHashtagText(document))

/** Turns hashtags in the text into elements, except in code and links, where no client looks for them. */
export const convertHashtagText = <Element extends TElement>(nodes: Element[]): Element[] =>
  nodes.map(convertElement)

function convertElement<Element extends TElement>(element: Element): Element {
  if (element.type === 'a' || element.type.includes('code')) return element
  const children = element.children.flatMap((child) =>
    TextApi.isText(child) ? splitAtHashtags(child) : [convertElement(child)],
  )
  return { ...element, children }
}

/** The hashtags keep the marks of the text. */
function splitAtHashtags(leaf: TText): Descendant[] {
  if (!leaf.text.includes('#') || leaf.code || leaf.html) return [leaf]
  const { text, ...marks } = leaf
  const nodes: Descendant[] = []
  let done = 0
  // Markdown needs a zero-width space between a hashtag and adjacent text, the editor doesn't.
  const between = (from: number, to?: number) => {
    const piece = text.slice(from, to)
    const end = to === undefined ? piece : piece.replace(/\u200B$/, '')
    return { ...marks, text: from > 0 ? end.replace(/^\u200B/, '') : end }
  }
  for (const { 0: hashtag, 1: value = '', index } of text.matchAll(HASHTAG_PATTERN)) {
    if (index > done) nodes.push(between(done, index))
    const mention: Mention = { type: 'mention', value, children: [{ ...marks, text: '' }] }
    nodes.push(mention)
    done = index + hashtag.length
  }
  if (done === 0) return [leaf]
  return done < text.length ? [...nodes, between(done)] : nodes
}
