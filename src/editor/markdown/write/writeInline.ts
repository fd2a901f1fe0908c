import type { PhrasingContent, Text } from 'mdast'
import type { EditorInline, EditorMarks, EditorText } from '../../document.ts'
import { html } from '../elements/MarkdownRule.ts'
import { isInline, isText } from '../nodeKinds.ts'
import { readTag, writeTag } from '../tags.ts'
import { isReadAsLink } from './isReadAsLink.ts'
import { beginsBlock, gap, type MarkedNode, wrapInMarks } from './wrapInMarks.ts'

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
        return { marks: otherMarks, node: code ? { type: 'inlineCode', value: part } : text(part) }
      })
    return index > 0 ? [{ marks: otherMarks, node: lineBreak(place) }, ...nodes] : nodes
  })
}

function sharedMarks([first, ...others]: EditorMarks[]): EditorMarks {
  const shared = Object.entries(first ?? {}).filter(([mark, value]) =>
    others.every((marks) => Object.entries(marks).some(([other, its]) => other === mark && its === value)),
  )
  return Object.fromEntries(shared)
}

/** Keeps marks from ending between the tags of an element: each would tear the other apart. */
function withWholeElements(nodes: MarkedNode[]): MarkedNode[] {
  const whole = [...nodes]
  const open: { name: string; at: number }[] = []
  for (const [index, { node }] of nodes.entries()) {
    const tag = node.type === 'html' ? readTag(node.value) : undefined
    if (!tag || tag.part === 'whole') continue
    const start = tag.part === 'end' ? open.findLastIndex(({ name }) => name === tag.name) : -1
    const from = open[start]?.at
    const marks =
      from === undefined ? {} : sharedMarks(nodes.slice(from, index + 1).map((inner) => inner.marks))
    whole[index] = { marks, node }
    const partner = from === undefined ? undefined : nodes[from]
    if (from !== undefined && partner) whole[from] = { marks, node: partner.node }
    if (start >= 0) open.length = start
    else if (tag.part === 'start') open.push({ name: tag.name, at: index })
  }
  return whole
}

/** What stands directly before and behind an element, as a text. */
interface Neighbours {
  before: string
  after: string
}

/** The marks of an element that stands in text. A link has those that all of its text has. */
function marksOf(node: Exclude<EditorInline, EditorText>): EditorMarks {
  const leaves = node.children.filter(isText).map(({ text: _, html: __, ...marks }): EditorMarks => marks)
  return sharedMarks(leaves)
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

function besideOf(nodes: EditorInline[], index: number, step: 1 | -1): string {
  const beside = nodes[index + step]
  if (!beside) return ''
  if (!isText(beside)) return '\uFFFC'
  return beside.text || (nodes[index + 2 * step] ? gap : '')
}

/** The sign that ends a mark would be read as a part of an address before it. */
function endsMark(marks: EditorMarks, following: EditorInline[]): boolean {
  const count = Object.keys(marks).length
  for (const node of following) {
    const shared = sharedMarks([marks, isText(node) ? node : marksOf(node)])
    if (Object.keys(shared).length < count || (isText(node) && node.html)) return true
    if (!isText(node) || node.text.trim()) return false
  }
  return count > 0
}

/**
 * Writes the content of a text block. An empty text beside an element, and that of an empty paragraph, becomes an
 * invisible character: without it, the paragraph would be gone and two tags would be one.
 */
export function writeInline(nodes: EditorInline[], place: Place, outer: EditorMarks = {}): PhrasingContent[] {
  const marked: MarkedNode[] = []
  let endsWithAddress = false
  for (const [index, node] of nodes.entries()) {
    if (isText(node) && node.text) {
      marked.push(...writeText(node, place))
    } else if (isText(node)) {
      const [previous, next] = [nodes[index - 1], nodes[index + 1]]
      const isEdge = !previous || !next
      // An address takes in whatever follows it without a blank. A tag at the start is found without help.
      const isNeeded = isEdge ? place === 'paragraph' && !endsWithAddress && next?.type !== 'mention' : true
      const isBetweenElements = !(previous && isText(previous)) && !(next && isText(next))
      if (isNeeded && isBetweenElements) marked.push({ marks: marked.at(-1)?.marks ?? {}, node: text(gap) })
    } else {
      const marks = marksOf(node)
      const after = endsMark(marks, nodes.slice(index + 1)) ? '\uFFFC' : besideOf(nodes, index, 1)
      const before = besideOf(nodes, index, -1) || (Object.keys(marks).length > 0 ? '_' : '')
      const written = writeElement(node, { before, after })
      marked.push(...written.map((part) => ({ marks, node: part })))
      const [first] = written
      endsWithAddress = first?.type === 'link' && !!first.data?.bare
    }
  }
  const [first] = marked
  if (place === 'paragraph' && first && beginsBlock(first.node))
    marked.unshift({ marks: {}, node: text(gap) })
  if (place === 'paragraph' && !first) return [text(gap)]
  return wrapInMarks(withWholeElements(marked), Object.keys(outer))
}
