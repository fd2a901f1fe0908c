import { type Descendant, type TElement, TextApi, type TText } from 'platejs'
import { HASHTAG_PATTERN } from '../../markdown/text/hashtags.ts'
import { prepareMarkdownForEditor } from '../../markdown/text/unlinkedAutolinks.ts'
import type { EditorDocument, Mention } from '../document.ts'
import { normalizeEditorValue } from './normalizeEditorValue.ts'
import { cutMarkdown } from './read/cutMarkdown.ts'
import { readMarkdown } from './read/readMarkdown.ts'
import { deserializeMarkdownSafely, parseSafely } from './safeConversion.ts'

/** Splits a text at its tags. A tag looks like the text it stands in, so it takes over the marks. */
function splitText(leaf: TText): Descendant[] {
  if (!leaf.text.includes('#') || leaf.code || leaf.html) return [leaf]
  const { text, ...marks } = leaf
  const nodes: Descendant[] = []
  let done = 0
  // An invisible character parts a tag from what it touches. The editor has an empty text for that.
  const between = (from: number, to?: number) => {
    const piece = text.slice(from, to)
    const end = to === undefined ? piece : piece.replace(/\u200B$/, '')
    return { ...marks, text: from > 0 ? end.replace(/^\u200B/, '') : end }
  }
  for (const { 0: hashtag, 1: value = '', index } of text.matchAll(HASHTAG_PATTERN)) {
    if (index > done) nodes.push(between(done, index))
    const tag: Mention = { type: 'mention', value, children: [{ ...marks, text: '' }] }
    nodes.push(tag)
    done = index + hashtag.length
  }
  if (done === 0) return [leaf]
  return done < text.length ? [...nodes, between(done)] : nodes
}

function convertElement<Element extends TElement>(element: Element): Element {
  if (element.type === 'a' || element.type.includes('code')) return element
  const children = element.children.flatMap((child) =>
    TextApi.isText(child) ? splitText(child) : [convertElement(child)],
  )
  return { ...element, children }
}

/**
 * Turns the hashtags in the text of a document into tag elements. Code has none, nor has the text of a link: no
 * other reader of the note finds a tag there.
 */
export const convertHashtagText = <Element extends TElement>(nodes: Element[]): Element[] =>
  nodes.map(convertElement)

export interface OpenedNote {
  /** The text of the note in pieces, in order. Their documents in a row are that of the whole note. */
  parts: string[]
  read(part: string): EditorDocument
}

const settle = (document: EditorDocument) => normalizeEditorValue(convertHashtagText(document))

/** Makes a note ready to be read piece by piece: what a screen shows first, then the rest. */
export function openNote(markdown: string): OpenedNote {
  const { parts, definitions } = cutMarkdown(prepareMarkdownForEditor(markdown))
  const read = (part: string) => readMarkdown(part, { definitions })
  return { parts, read: (part) => settle(parseSafely(part, read)) }
}

/** The document of a whole note. */
export const readNote = (markdown: string): EditorDocument =>
  settle(deserializeMarkdownSafely(markdown, readMarkdown))
