import { normalizeDateValue } from '@platejs/date'
import type { FootnoteReference, Image, ImageReference, LinkReference, PhrasingContent } from 'mdast'
import type { EditorBlock, EditorInline, EditorMarks, EditorText } from '../../document.ts'
import { readImage } from '../elements/imageMarkdownRules.ts'
import { isBlockTag, readTagBlock } from '../elements/markdownRules.ts'
import { isInline, isText } from '../nodeKinds.ts'
import { type Tag, writeTag } from '../tags.ts'
import { emptyComment } from '../write/partFromWords.ts'
import { blocksAround } from './blocksAround.ts'
import { markByTags } from './markByTags.ts'
import { mergeTexts } from './mergeTexts.ts'
import { type ElementNode, type Paired, pairElements } from './pairElements.ts'
import type { ReadContext } from './ReadContext.ts'

type InlineOrBlock = EditorInline | EditorBlock

const isKnown = (tag: Tag) => tag.name === 'date' || tag.name === 'toggle' || isBlockTag(tag)

/** A break as HTML has it. */
export const isBreak = (node?: Paired<PhrasingContent>) =>
  node?.type === 'html' && /^<br\s*\/?>$/i.test(node.value)

/**
 * Reads the content of a paragraph. Pictures and other blocks among it stand in the answer where they stood in the
 * text; the caller makes them neighbours of the paragraph.
 */
export function readInline(
  nodes: PhrasingContent[],
  context: ReadContext,
  marks: EditorMarks = {},
): InlineOrBlock[] {
  if (context.withoutElements) return mergeTexts(readPaired(nodes, context, marks))
  return mergeTexts(markByTags(readPaired(pairElements(nodes, isKnown, context.markdown), context, marks)))
}

function readPaired(nodes: Paired<PhrasingContent>[], context: ReadContext, marks: EditorMarks) {
  return nodes.flatMap((node, index): InlineOrBlock[] => {
    if (node.type !== 'text') return readNode(node, context, marks)
    // The line of the source ends where the break says so already.
    const value = isBreak(nodes[index - 1]) ? node.value.replace(/^\n/, '') : node.value
    return [{ ...marks, text: value === '\u200B' ? '' : replaceEmojiNames(value) }]
  })
}

function readNode(node: Paired<PhrasingContent>, context: ReadContext, marks: EditorMarks): InlineOrBlock[] {
  const children: [EditorText] = [{ ...marks, text: '' }]
  switch (node.type) {
    case 'emphasis':
      return readInline(node.children, context, { ...marks, italic: true })
    case 'strong':
      return readInline(node.children, context, { ...marks, bold: true })
    case 'delete':
      return readInline(node.children, context, { ...marks, strikethrough: true })
    case 'inlineCode':
      return [{ ...marks, code: true, text: node.value }]
    case 'break':
      return [{ ...marks, text: '\n' }]
    case 'inlineMath':
      // What keeps HTML out of a note's text runs over its math too.
      return [{ type: 'inline_equation', texExpression: node.value.replaceAll('&lt;', '<'), children }]
    case 'footnoteReference':
      return [{ type: 'footnoteReference', identifier: nameOf(node), children }]
    case 'link':
      return readLink(node.url, node.title, node.children, context, marks)
    case 'linkReference': {
      const { url = '', title } = context.definitions.get(node.identifier) ?? {}
      return readLink(url, title, node.children, context, marks)
    }
    case 'image':
      return [readImage(pictureOf(node.url, node.title, altOf(node, context)))]
    case 'imageReference': {
      const { url = '', title } = context.definitions.get(node.identifier) ?? {}
      return [readImage(pictureOf(url, title, node.alt))]
    }
    case 'html': {
      const value = node.value.replace(/\s*\n\s*/g, ' ')
      if (value === emptyComment) return []
      if (isBreak(node)) return [{ ...marks, text: '\n' }]
      if (value.startsWith('<!--')) return [{ type: 'hidden_inline', source: value, children }]
      // A declaration reaches over the tags behind it, which would come to life when it is written as text.
      if (value.startsWith('<!')) return [{ ...marks, text: value }]
      return [{ ...marks, html: true, text: value }]
    }
    case 'element':
      return readElement(node, context, marks)
    default:
      return []
  }
}

/** The name as it was written. Markdown compares names without regard to case, people don't. */
export const nameOf = ({
  label,
  identifier,
}: Pick<FootnoteReference | LinkReference | ImageReference, 'label' | 'identifier'>) => label ?? identifier

/** Markdown leaves addresses out of the text for a picture. They are all that some pictures have. */
function altOf({ alt, position }: Image, { markdown }: ReadContext): string | null | undefined {
  const source = markdown.slice(position?.start.offset, position?.end.offset)
  const end = source.lastIndexOf('](')
  return source.indexOf('](') < end ? source.slice(2, end) : alt
}

const pictureOf = (src: string, title?: string | null, alt?: string | null) => ({
  src,
  ...(alt && { alt }),
  ...(title && { title }),
})

function readLink(
  url: string,
  title: string | null | undefined,
  nodes: PhrasingContent[],
  context: ReadContext,
  marks: EditorMarks,
): InlineOrBlock[] {
  const link = (children: EditorInline[]): EditorInline => ({
    type: 'a',
    url,
    ...(title && { title }),
    children,
  })
  const content: InlineOrBlock[] =
    nodes.length > 0 ? readInline(nodes, context, marks) : [{ ...marks, text: url }]
  // A picture can't stand in a link of the editor, so it keeps the link itself.
  // An address in the text of a link is no link of its own.
  const withoutLinks = content.flatMap((node): InlineOrBlock[] =>
    !isText(node) && node.type === 'a' ? node.children.filter(isInline) : [node],
  )
  return blocksAround(withoutLinks, link).map((node) => (node.type === 'img' ? { ...node, link: url } : node))
}

/** What a date says, unless more stands between its tags than it could keep. */
function dateOf({ attributes }: Tag, content: InlineOrBlock[], marks: EditorMarks): string | undefined {
  const [text, ...others] = content
  if (!text) return attributes.value ?? ''
  const isPlain = isText(text) && Object.keys(text).length === Object.keys(marks).length + 1
  return isPlain && others.length === 0 && attributes.value === undefined ? text.text : undefined
}

function readElement(
  { tag, children }: ElementNode<PhrasingContent>,
  context: ReadContext,
  marks: EditorMarks,
): InlineOrBlock[] {
  const content = mergeTexts(markByTags(readPaired(children, context, marks)))
  switch (tag.name) {
    case 'date': {
      const value = dateOf(tag, content, marks)
      if (value !== undefined) {
        return [{ type: 'date', ...normalizeDateValue(value), children: [{ ...marks, text: '' }] }]
      }
      const html = (source: string) => ({ ...marks, html: true, text: source })
      return [html(writeTag('date', tag.attributes)), ...content, html('</date>')]
    }
    case 'toggle':
      return blocksAround(content, (inline) => ({ type: 'toggle' as const, children: inline }))
    default:
      return readTagBlock(tag, () =>
        blocksAround(content, (inline) => ({ type: 'p' as const, children: inline })),
      )
  }
}

import emojis from 'emojilib/simplemap.json' with { type: 'json' }

const characters = new Map(Object.entries(emojis))
const shortcode = /:(\+1|-1|[\w-]+):/g

/** Reads ":smile:" as its emoji. A name that nobody gave an emoji stays as it was typed. */
const replaceEmojiNames = (text: string): string =>
  text.includes(':') ? text.replace(shortcode, (typed, name: string) => characters.get(name) ?? typed) : text
