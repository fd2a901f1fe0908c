import { normalizeDateValue } from '@platejs/date'
import emojis from 'emojilib/simplemap.json' with { type: 'json' }
import type {
  Definition,
  FootnoteReference,
  Image,
  ImageReference,
  LinkReference,
  PhrasingContent,
} from 'mdast'
import { withoutHashMarks } from '../../../markdown/text/escapedHashtags.ts'
import type { EditorBlock, EditorInline, EditorMarks, EditorText } from '../../document/document.ts'
import { isInline, isText } from '../../document/nodeKinds.ts'
import { type HtmlTag, parseHtmlTag, serializeHtmlTag } from '../htmlTag.ts'
import { isBlockTag, parseImage, parseTagBlock } from '../markdownRules.ts'
import { emptyComment } from '../markdownTree.ts'
import { mergeTexts } from '../marks.ts'
import { convertTagsToMarks } from './convertTagsToMarks.ts'
import { type ElementNode, type Paired, pairElements } from './pairElements.ts'
import { splitAtBlocks } from './splitAtBlocks.ts'

export interface ParseContext {
  markdown: string
  /** The definitions of reference links and images, by identifier. */
  definitions: Map<string, Definition>
  /** Treats every HTML tag as text. */
  withoutElements: boolean
}

type InlineOrBlock = EditorInline | EditorBlock

/**
 * Parses the content of a paragraph. Images and other blocks are returned where they stand in it, and the caller splits
 * the paragraph there.
 */
export function parseInline(
  nodes: PhrasingContent[],
  context: ParseContext,
  marks: EditorMarks = {},
): InlineOrBlock[] {
  if (context.withoutElements) return mergeTexts(parsePaired(nodes, context, marks))
  const paired = pairElements(nodes, isKnown, context.markdown)
  return mergeTexts(linkImages(convertTagsToMarks(parsePaired(paired, context, marks))))
}

/** An image alone in an HTML link stores the URL itself. The tags would otherwise end up in paragraphs of their own. */
function linkImages(nodes: InlineOrBlock[]): InlineOrBlock[] {
  const linked: InlineOrBlock[] = []
  for (const node of nodes) {
    linked.push(node)
    const [start, image, end] = linked.slice(-3)
    if (!start || !end || image?.type !== 'img' || !isText(start) || !isText(end) || end.text !== '</a>')
      continue
    const tag = start.html ? parseHtmlTag(start.text) : undefined
    const { href, target: _, rel: __, ...others } = tag?.name === 'a' ? tag.attributes : {}
    if (href && Object.keys(others).length === 0) linked.splice(-3, 3, { ...image, link: href })
  }
  return linked
}

const isKnown = (tag: HtmlTag) => tag.name === 'date' || tag.name === 'toggle' || isBlockTag(tag)

function parsePaired(nodes: Paired<PhrasingContent>[], context: ParseContext, marks: EditorMarks) {
  return nodes.flatMap((node, index): InlineOrBlock[] => {
    if (node.type !== 'text') return parseNode(node, context, marks)
    // The line end after a `<br>` would be a second break.
    const value = isBreak(nodes[index - 1]) ? node.value.replace(/^\n/, '') : node.value
    return [{ ...marks, text: value === '\u200B' ? '' : replaceEmojiNames(value) }]
  })
}

function parseNode(
  node: Paired<PhrasingContent>,
  context: ParseContext,
  marks: EditorMarks,
): InlineOrBlock[] {
  const children: [EditorText] = [{ ...marks, text: '' }]
  switch (node.type) {
    case 'emphasis':
      return parseInline(node.children, context, { ...marks, italic: true })
    case 'strong':
      return parseInline(node.children, context, { ...marks, bold: true })
    case 'delete':
      return parseInline(node.children, context, { ...marks, strikethrough: true })
    case 'inlineCode':
      return [{ ...marks, code: true, text: node.value }]
    case 'break':
      return [{ ...marks, text: '\n' }]
    case 'inlineMath':
      // The escaping of HTML in notes affects math too.
      return [
        {
          type: 'inline_equation',
          texExpression: node.value.replaceAll('&lt;', '<'),
          ...(context.markdown.startsWith('$$', node.position?.start.offset) && { isDisplay: true }),
          children,
        },
      ]
    case 'footnoteReference':
      return [{ type: 'footnoteReference', identifier: labelOf(node), children }]
    case 'link':
      return parseLink(node.url, node.title, node.children, context, marks)
    case 'linkReference': {
      const { url = '', title } = context.definitions.get(node.identifier) ?? {}
      return parseLink(url, title, node.children, context, marks)
    }
    case 'image':
      return [parseImage(imageAttributes(node.url, node.title, altOf(node, context)))]
    case 'imageReference': {
      const { url = '', title } = context.definitions.get(node.identifier) ?? {}
      return [parseImage(imageAttributes(url, title, node.alt))]
    }
    case 'html': {
      const value = node.value.replace(/\s*\n\s*/g, ' ')
      if (value === emptyComment) return []
      if (isBreak(node)) return [{ ...marks, text: '\n' }]
      if (value.startsWith('<!--')) return [{ type: 'hidden_inline', source: value, children }]
      // A declaration may contain tags. As HTML, these would be saved unescaped and become elements.
      if (value.startsWith('<!')) return [{ ...marks, text: value }]
      return [{ ...marks, html: true, text: value }]
    }
    case 'element':
      return parseElement(node, context, marks)
    default:
      return []
  }
}

/** Whether a node is a `<br>`. */
export const isBreak = (node?: Paired<PhrasingContent>) =>
  node?.type === 'html' && /^<br\s*\/?>$/i.test(node.value)

/** Returns the name of a reference as it was written. The identifier is in lower case. */
export const labelOf = ({
  label,
  identifier,
}: Pick<FootnoteReference | LinkReference | ImageReference, 'label' | 'identifier'>) => label ?? identifier

/** The parser drops URLs from the alt text, which may consist of nothing else. */
function altOf({ alt, position }: Image, { markdown }: ParseContext): string | null | undefined {
  const source = markdown.slice(position?.start.offset, position?.end.offset)
  const end = source.lastIndexOf('](')
  return withoutHashMarks(source.indexOf('](') < end ? source.slice(2, end) : (alt ?? ''))
}

const imageAttributes = (src: string, title?: string | null, alt?: string | null) => ({
  src,
  ...(alt && { alt }),
  ...(title && { title }),
})

function parseLink(
  url: string,
  title: string | null | undefined,
  nodes: PhrasingContent[],
  context: ParseContext,
  marks: EditorMarks,
): InlineOrBlock[] {
  const link = (children: EditorInline[]): EditorInline => ({
    type: 'a',
    url,
    ...(title && { title }),
    children,
  })
  const content: InlineOrBlock[] =
    nodes.length > 0 ? parseInline(nodes, context, marks) : [{ ...marks, text: url }]
  // A URL in the text of a link is parsed as a link of its own.
  const withoutLinks = content.flatMap((node): InlineOrBlock[] =>
    !isText(node) && node.type === 'a' ? node.children.filter(isInline) : [node],
  )
  // The editor's links can't contain images, so an image stores the URL itself.
  return splitAtBlocks(withoutLinks, link).map((node) =>
    node.type === 'img' ? { ...node, link: url } : node,
  )
}

function parseElement(
  { tag, children }: ElementNode<PhrasingContent>,
  context: ParseContext,
  marks: EditorMarks,
): InlineOrBlock[] {
  const content = mergeTexts(convertTagsToMarks(parsePaired(children, context, marks)))
  switch (tag.name) {
    case 'date': {
      const value = dateOf(tag, content, marks)
      if (value !== undefined) {
        return [{ type: 'date', ...normalizeDateValue(value), children: [{ ...marks, text: '' }] }]
      }
      const html = (source: string) => ({ ...marks, html: true, text: source })
      return [html(serializeHtmlTag('date', tag.attributes)), ...content, html('</date>')]
    }
    case 'toggle':
      return splitAtBlocks(content, (inline) => ({ type: 'toggle' as const, children: inline }))
    default:
      return parseTagBlock(tag, () =>
        splitAtBlocks(content, (inline) => ({ type: 'p' as const, children: inline })),
      )
  }
}

/** Returns the value of a `<date>`, or undefined if it contains more than the editor's date element can store. */
function dateOf({ attributes }: HtmlTag, content: InlineOrBlock[], marks: EditorMarks): string | undefined {
  const [text, ...others] = content
  if (!text) return attributes.value ?? ''
  const isPlain = isText(text) && Object.keys(text).length === Object.keys(marks).length + 1
  return isPlain && others.length === 0 && attributes.value === undefined ? text.text : undefined
}

const characters = new Map(Object.entries(emojis))
/** Not between letters or digits: "build:watch:prod" and "3:100:5" are no emoji. Several may follow each other. */
const shortcodes = /(?<![\w:/])(?::(?:\+1|[\w-]+):)+(?![\w:/])/g

/** Replaces ":smile:" with its emoji, and leaves unknown names as they are. */
const replaceEmojiNames = (text: string): string =>
  text.replace(shortcodes, (typed) =>
    typed.replace(/:([^:]+):/g, (name, plain: string) => characters.get(plain) ?? name),
  )
