import type { PhrasingContent, Text } from 'mdast'
import type { EditorInline, EditorMarks, EditorText } from '../../document.ts'
import { html } from '../elements/MarkdownRule.ts'
import { isInline, isText } from '../nodeKinds.ts'
import { parseTree } from '../read/parseTree.ts'
import { decodeReferences, readTag, writeTag } from '../tags.ts'
import { isGap, withoutNeedlessGaps } from './gaps.ts'
import { beginsBlock, gap } from './joinNeighbours.ts'
import { marksOf, sharedMarks } from './sharedMarks.ts'
import { type MarkedNode, wrapInMarks } from './wrapInMarks.ts'

declare module 'mdast' {
  interface LinkData {
    /** What is written in place of a whole link: an address that says it all. */
    bare?: string
  }
}

/** Only a paragraph can end a line in its source. */
export type Place = 'paragraph' | 'line'

const text = (value: string): Text => ({ type: 'text', value })
const lineBreak = (place: Place): PhrasingContent =>
  place === 'paragraph' ? { type: 'break' } : html('<br />')

const htmlTag = /(<\/?[a-z][^<>\n]*>|<!--.*?-->)/i

function writeText({ text: value, ...marks }: EditorText, place: Place): MarkedNode[] {
  const { html: isHtml, code, ...otherMarks } = marks
  return value.split('\n').flatMap((line, index) => {
    // A no-break space is read as a plain one. Written as such at once, the text stays the same from then on.
    const parts = isHtml ? line.split(htmlTag) : [line.replaceAll('\u00A0', ' ')]
    const nodes = parts
      .filter((part) => part && part !== gap)
      .map((part): MarkedNode => {
        if (isHtml && htmlTag.test(part)) return { marks: otherMarks, node: html(part) }
        // Between its tags HTML says "&amp;" for "&". Written as it stands, it would say all five signs.
        const said = isHtml ? decodeReferences(part).replaceAll('\u00A0', ' ') : part
        return { marks: otherMarks, node: code ? { type: 'inlineCode', value: said } : text(said) }
      })
    return index > 0 ? [{ marks: otherMarks, node: lineBreak(place) }, ...nodes] : nodes
  })
}

/** What stands directly before and behind an element, as a text. */
interface Neighbours {
  before: string
  after: string
}

function writeElement(node: Exclude<EditorInline, EditorText>, neighbours: Neighbours): PhrasingContent[] {
  const plainText = node.children.map((child) => (isText(child) ? child.text : '')).join('')
  switch (node.type) {
    case 'a': {
      const marks = marksOf(node)
      const isPlain = node.children.every((leaf) => isText(leaf) && !leaf.code) && !node.title
      const isBare = isPlain && isReadAsLink(plainText, node.url, neighbours)
      const children = isBare ? [text(plainText)] : writeInline(node.children.filter(isInline), 'line', marks)
      return [
        {
          type: 'link',
          url: node.url,
          title: node.title ?? null,
          children,
          data: isBare ? { bare: plainText } : {},
        },
      ]
    }
    case 'mention':
      return [{ type: 'text', value: `#${node.value ?? ''}`, data: { isTag: true } }]
    case 'inline_equation': {
      // A blank means nothing in math, and keeps "a<b" from being a tag.
      const value = node.texExpression.replace(/\s*\n\s*/g, ' ').replace(/<(?=[a-z/])/gi, '< ')
      return value ? [{ type: 'inlineMath', value }] : []
    }
    case 'date':
      if (node.date && !node.rawDate) return [html(writeTag('date', { value: node.date }, ' /'))]
      return [html('<date>'), text(node.rawDate ?? ''), html('</date>')]
    case 'footnoteReference': {
      const label = node.identifier || plainText
      return [{ type: 'footnoteReference', identifier: label, label }]
    }
    case 'hidden_inline':
      return [html(node.source)]
    default:
      return []
  }
}

/** Stands for an element in the text beside another. */
const element = '\uFFFC'

/** The text that touches an element, up to a blank. */
function besideOf(nodes: EditorInline[], index: number, step: 1 | -1): string {
  const beside = nodes[index + step]
  if (!beside) return ''
  if (!isText(beside)) return element
  const next = nodes[index + 2 * step]
  if (!next || /\s/.test(beside.text)) return beside.text
  const further = isText(next) ? next.text : element
  return step > 0 ? (beside.text || gap) + further : further + (beside.text || gap)
}

/** Whether a mark begins or ends beside an element. An address there would take in the sign of the mark. */
function isAtEdge(marks: EditorMarks, nodesFrom: EditorInline[]): boolean {
  const count = Object.keys(marks).length
  for (const node of nodesFrom) {
    const shared = sharedMarks([marks, isText(node) ? node : marksOf(node)])
    if (Object.keys(shared).length < count || (isText(node) && node.html)) return true
    if (!isText(node) || !/^[\s\u200B.,:!?]*$/.test(node.text)) return false
  }
  return count > 0
}

/**
 * Writes the content of a text block. An empty text beside an element, and that of an empty paragraph, becomes an
 * invisible character: without it, the paragraph would be gone and two tags would be one.
 */
export function writeInline(nodes: EditorInline[], place: Place, outer: EditorMarks = {}): PhrasingContent[] {
  const marked: MarkedNode[] = []
  for (const [index, node] of nodes.entries()) {
    if (isText(node)) {
      if (node.text) marked.push(...writeText(node, place))
      else if (isGap(nodes, index, place === 'paragraph')) marked.push({ marks: {}, node: text(gap) })
      continue
    }
    const marks = marksOf(node)
    const before = isAtEdge(marks, nodes.slice(0, index).reverse()) ? '_' : besideOf(nodes, index, -1)
    const after = isAtEdge(marks, nodes.slice(index + 1)) ? '_' : besideOf(nodes, index, 1)
    marked.push(...writeElement(node, { before, after }).map((part) => ({ marks, node: part })))
  }
  const needed = withoutNeedlessGaps(withWholeElements(marked))
  const [first] = needed
  // A paragraph of nothing would be none, and HTML at its start would make it a block of HTML.
  if (place === 'paragraph' && (!first || beginsBlock(first.node))) {
    needed.unshift({ marks: {}, node: text(gap) })
  }
  return wrapInMarks(needed, Object.keys(outer))
}

const isPart = { http: /[\da-z\uFFFC]$/i, other: /[^\s(]$/ }
const goesOn = /^[.,:!?]*[^\s.,:!?]/

/** Whether a text alone, with what stands beside it, is read as a link to an address. */
function isReadAsLink(
  text: string,
  url: string,
  { before, after }: { before: string; after: string },
): boolean {
  if (![text, `mailto:${text}`, `http://${text}`].includes(url) || goesOn.test(after)) return false
  if ((/^https?:/i.test(text) ? isPart.http : isPart.other).test(before)) return false
  const [paragraph, other] = parseTree(text).children
  const link = paragraph?.type === 'paragraph' ? paragraph.children[0] : undefined
  if (other || link?.type !== 'link' || link.url !== url) return false
  const [content] = link.children
  return content?.type === 'text' && content.value === text
}

/**
 * Keeps marks from beginning or ending between the tags of an element, where each would tear the other apart. They
 * stay outside of a tag that has no partner here.
 */
function withWholeElements(nodes: MarkedNode[]): MarkedNode[] {
  const whole = [...nodes]
  const open: { name: string; at: number }[] = []
  const setMarks = (at: number, marks: EditorMarks) => {
    const marked = nodes[at]
    if (marked) whole[at] = { ...marked, marks }
  }
  for (const [index, { node }] of nodes.entries()) {
    const tag = node.type === 'html' ? readTag(node.value) : undefined
    if (tag?.part === 'start') {
      setMarks(index, {})
      open.push({ name: tag.name, at: index })
    } else if (tag?.part === 'end') {
      const start = open.findLastIndex(({ name }) => name === tag.name)
      const from = open[start]?.at
      if (from === undefined) continue
      const marks = sharedMarks(nodes.slice(from, index + 1).map((inner) => inner.marks))
      setMarks(from, marks)
      setMarks(index, marks)
      open.length = start
    }
  }
  return whole
}
