import type { PhrasingContent, Text } from 'mdast'
import { decodeReferences } from '../../../contracts/notes/decodeReferences.ts'
import type { EditorInline, EditorMarks, EditorText, Link } from '../../document/document.ts'
import { isInline, isText } from '../../document/nodeKinds.ts'
import { parseHtmlTag, serializeHtmlTag } from '../htmlTag.ts'
import { gap, html } from '../markdownTree.ts'
import { marksOfElement, sharedMarks } from '../marks.ts'
import { isBareUrl } from './isBareUrl.ts'
import { type MarkedNode, startsHtmlBlock, wrapInMarks } from './wrapInMarks.ts'

/** Only a paragraph can have several lines of Markdown. */
export type Place = 'paragraph' | 'line'

/**
 * Serializes the content of a text block. The empty text next to an element, or in an empty paragraph, becomes a
 * zero-width space, since two hashtags would otherwise merge and the paragraph would be lost.
 */
export function serializeInline(
  nodes: EditorInline[],
  place: Place,
  outer: EditorMarks = {},
): PhrasingContent[] {
  const marked = nodes.flatMap((node, index): MarkedNode[] => {
    if (isText(node)) {
      if (node.text) return serializeText(node, place)
      return needsGap(nodes, index, place === 'paragraph') ? [{ marks: {}, node: text(gap) }] : []
    }
    const marks = marksOfElement(node)
    const content =
      node.type === 'a' ? [serializeLink(node, isBareUrl(node, nodes, index))] : serializeElement(node)
    return content.map((part) => ({ marks, node: part }))
  })
  const trimmed = trimGaps(alignMarksWithTags(marked))
  const [first] = trimmed
  // An empty paragraph would be lost, and one that starts with HTML would be parsed as an HTML block.
  if (place === 'paragraph' && (!first || startsHtmlBlock(first.node))) {
    trimmed.unshift({ marks: {}, node: text(gap) })
  }
  return wrapInMarks(trimmed, Object.keys(outer))
}

const text = (value: string): Text => ({ type: 'text', value })

const lineBreak = (place: Place): PhrasingContent =>
  place === 'paragraph' ? { type: 'break' } : html('<br />')

const htmlTag = /(<\/?[a-z][^<>\n]*>|<!--.*?-->)/i

function serializeText({ text: value, ...marks }: EditorText, place: Place): MarkedNode[] {
  const { html: isHtml, code, ...otherMarks } = marks
  return value.split('\n').flatMap((line, index) => {
    // The parser turns no-break spaces into normal ones. Doing it here keeps the next save from changing the note.
    const parts = isHtml ? line.split(htmlTag) : [line.replaceAll('\u00A0', ' ')]
    const nodes = parts
      .filter((part) => part && part !== gap)
      .map((part): MarkedNode => {
        if (isHtml && htmlTag.test(part)) return { marks: otherMarks, node: html(part) }
        // Between tags, "&amp;" in the source means "&" and would otherwise be escaped again.
        const decoded = isHtml ? decodeReferences(part).replaceAll('\u00A0', ' ') : part
        return { marks: otherMarks, node: code ? { type: 'inlineCode', value: decoded } : text(decoded) }
      })
    return index > 0 ? [{ marks: otherMarks, node: lineBreak(place) }, ...nodes] : nodes
  })
}

const textOf = ({ children }: Exclude<EditorInline, EditorText>) =>
  children.map((child) => (isText(child) ? child.text : '')).join('')

function serializeLink(link: Link, isBare: boolean): PhrasingContent {
  const { url, title = null, children } = link
  const bare = textOf(link)
  return isBare
    ? { type: 'link', url, title, children: [text(bare)], data: { bare } }
    : {
        type: 'link',
        url,
        title,
        children: serializeInline(children.filter(isInline), 'line', marksOfElement(link)),
      }
}

function serializeElement(node: Exclude<EditorInline, EditorText | Link>): PhrasingContent[] {
  switch (node.type) {
    case 'mention':
      return [{ type: 'text', value: `#${node.value ?? ''}`, data: { isHashtag: true } }]
    case 'inline_equation': {
      // A space means nothing in math, but keeps "a<b" from being parsed as a tag.
      const value = node.texExpression
        .trim()
        .replace(/\s*\n\s*/g, ' ')
        .replace(/<(?=[a-z/])/gi, '< ')
      return value ? [{ type: 'inlineMath', value, data: { isDisplay: node.isDisplay } }] : []
    }
    case 'date':
      if (node.date && !node.rawDate) return [html(serializeHtmlTag('date', { value: node.date }, ' /'))]
      return [html('<date>'), text(node.rawDate ?? ''), html('</date>')]
    case 'footnoteReference': {
      const label = node.identifier || textOf(node)
      return [{ type: 'footnoteReference', identifier: label, label }]
    }
    case 'hidden_inline':
      return [html(node.source)]
    default:
      return []
  }
}

/**
 * Whether an empty text separates two elements, or one from the edge of its paragraph. Next to an element with marks, a
 * zero-width space would break the delimiters.
 */
function needsGap(nodes: EditorInline[], index: number, hasEdges: boolean): boolean {
  const [previous, next] = [nodes[index - 1], nodes[index + 1]]
  if ((previous && isText(previous)) || (next && isText(next))) return false
  return (hasEdges || (!!previous && !!next)) && !isMarked(previous) && !isMarked(next)
}

const isMarked = (node?: EditorInline) =>
  !!node && !isText(node) && Object.keys(marksOfElement(node)).length > 0

/** Removes needless zero-width spaces: before a first hashtag or URL, and after a last URL, which would include them. */
function trimGaps(nodes: MarkedNode[]): MarkedNode[] {
  const isGap = (marked?: MarkedNode) => marked?.node.type === 'text' && marked.node.value === gap
  const isUrl = (marked?: MarkedNode) => marked?.node.type === 'link' && !!marked.node.data?.bare
  const isHashtag = (marked?: MarkedNode) => marked?.node.type === 'text' && !!marked.node.data?.isHashtag
  const from = isGap(nodes[0]) && (isHashtag(nodes[1]) || isUrl(nodes[1])) ? 1 : 0
  const to = isGap(nodes.at(-1)) && isUrl(nodes.at(-2)) ? -1 : nodes.length
  return nodes.slice(from, to)
}

/**
 * Gives the tags of an element the marks that all of its content has. Otherwise a mark could start or end between them
 * and overlap with the element. A start tag without a counterpart gets none.
 */
function alignMarksWithTags(nodes: MarkedNode[]): MarkedNode[] {
  const aligned = [...nodes]
  const open: { name: string; at: number }[] = []
  const setMarks = (at: number, marks: EditorMarks) => {
    const marked = nodes[at]
    if (marked) aligned[at] = { ...marked, marks }
  }
  for (const [index, { node }] of nodes.entries()) {
    const tag = node.type === 'html' ? parseHtmlTag(node.value) : undefined
    if (tag?.kind === 'start') {
      setMarks(index, {})
      open.push({ name: tag.name, at: index })
    } else if (tag?.kind === 'end') {
      const start = open.findLastIndex(({ name }) => name === tag.name)
      const from = open[start]?.at
      if (from === undefined) continue
      const marks = sharedMarks(nodes.slice(from, index + 1).map((inner) => inner.marks))
      setMarks(from, marks)
      setMarks(index, marks)
      open.length = start
    }
  }
  return aligned
}
