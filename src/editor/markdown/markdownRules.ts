import type { PhrasingContent, RootContent } from 'mdast'
import type { TElement } from 'platejs'
import { entityReferenceSchema } from '../../contracts/apps/entityReference.ts'
import type { BlockTag, BoxTag } from '../../contracts/notes/blockTags.ts'
import { captionText } from '../document/captionText.ts'
import type { EditorBlock, Media } from '../document/document.ts'
import {
  type AttributeNames,
  attributesToProperties,
  keptAttributesOf,
  propertiesToAttributes,
} from './elementAttributes.ts'
import { type Attributes, type HtmlTag, serializeHtmlTag } from './htmlTag.ts'
import { html } from './markdownTree.ts'
import { isBlobUrl } from './normalizeEditorValue.ts'

/** Converts a block that Markdown has no syntax for, and that is stored as an HTML tag. */
interface MarkdownRule {
  parse(attributes: Attributes, children: () => EditorBlock[]): EditorBlock
  /** Notes come from many clients: properties may be missing or of another type. */
  serialize(element: TElement, children: () => RootContent[]): RootContent[]
}

/** By the name of the tag, which is also the type of the block. */
const markdownRules: Record<BlockTag | 'img', MarkdownRule> = {
  callout: containerRule('callout'),
  column_group: containerRule('column_group', { reserved: ['id'] }),
  column: containerRule('column', { reserved: ['id'] }),
  toc: {
    parse: () => ({ type: 'toc', children: emptyText() }),
    serialize: () => voidElement('toc'),
  },
  excalidraw: {
    parse: (attributes) => ({
      type: 'excalidraw',
      ...attributesToProperties(attributes, drawingNames),
      children: emptyText(),
    }),
    serialize: (element) => voidElement('excalidraw', propertiesToAttributes(element, drawingNames)),
  },
  video: mediaRule('video'),
  audio: mediaRule('audio'),
  file: mediaRule('file'),
  media_embed: mediaRule('media_embed'),
  ...imageMarkdownRules(),
  ...appBlockMarkdownRules(),
}

const drawingNames = { reserved: ['id'], json: ['data', 'width'] }

const rules = new Map<string, MarkdownRule>(Object.entries(markdownRules))

export const ruleOf = (name: string): MarkdownRule | undefined => rules.get(name)

export const parseTagBlock = (
  { name, attributes }: HtmlTag,
  children: () => EditorBlock[],
): EditorBlock[] => {
  const block = ruleOf(name)?.parse(attributes, children)
  return block ? [block] : []
}

const media = new Set(['img', 'video', 'audio', 'file', 'media_embed'])

/** Whether the tag has a rule. A `<video>` whose sources are child elements is ordinary HTML. */
export const isBlockTag = ({ name, kind, attributes }: HtmlTag): boolean =>
  !!ruleOf(name) && (!media.has(name) || kind === 'end' || 'src' in attributes)

export const emptyText = () => [{ text: '' }]

const voidElement = (name: string, attributes: Record<string, unknown> = {}): RootContent[] => [
  html(serializeHtmlTag(name, attributes, ' /')),
]

function containerRule(type: BoxTag, names: AttributeNames = {}): MarkdownRule {
  return {
    parse: (attributes, children) => ({
      type,
      ...attributesToProperties(attributes, names),
      children: children(),
    }),
    // The tags are nodes of their own, so that blank lines separate them from the content. Without these, other parsers
    // would not treat the content as Markdown.
    serialize(element, children) {
      const content = children()
      return [
        html(serializeHtmlTag(type, propertiesToAttributes(element, names))),
        ...(content.length === 1 && content.every(isEmptyParagraph) ? [] : content),
        html(`</${type}>`),
      ]
    },
  }
}

const isEmptyParagraph = (node: RootContent) =>
  node.type === 'paragraph' &&
  node.children.every((child) => child.type === 'text' && child.value === '\u200B')

const mediaNames = {
  reserved: ['url'],
  json: ['width', 'isUpload', 'initialWidth', 'initialHeight', 'caption'],
}

function mediaRule(type: Exclude<Media['type'], 'img'>): MarkdownRule {
  return {
    parse: ({ src = '', ...attributes }) => ({
      type,
      url: src,
      ...attributesToProperties(attributes, mediaNames),
      children: emptyText(),
    }),
    serialize: (element) =>
      voidElement(type, { src: element.url ?? '', ...propertiesToAttributes(element, mediaNames) }),
  }
}

const imageNames = {
  reserved: ['url', 'caption', 'link'],
  json: ['width', 'isUpload', 'initialWidth', 'initialHeight'],
}

export function parseImage({ src = '', alt = '', ...attributes }: Attributes): Media {
  return {
    type: 'img',
    url: src,
    caption: [{ text: alt }],
    ...attributesToProperties(attributes, imageNames),
    children: emptyText(),
  }
}

const nonEmpty = (value: unknown) => (typeof value === 'string' && value ? value : undefined)

/** An image with a size or an alignment is stored as a tag, since Markdown's own syntax has neither. */
export function imageMarkdownRules(): Record<'img', MarkdownRule> {
  return {
    img: {
      parse: parseImage,
      serialize(element) {
        const { url, caption, title, width, align, link, keptAttributes } = element
        // Nobody else could load it.
        if (isBlobUrl(url)) return [{ type: 'paragraph', children: [] }]
        const alt = captionText(caption)
        const attributes = {
          src: url ?? '',
          alt: nonEmpty(alt),
          title: nonEmpty(title),
          width,
          align: nonEmpty(align),
          ...keptAttributesOf(element),
        }
        if (typeof link === 'string') {
          const image: PhrasingContent = html(serializeHtmlTag('img', attributes, ' /'))
          return [{ type: 'paragraph', children: [{ type: 'link', url: link, children: [image] }] }]
        }
        const needsTag = (width ?? align ?? keptAttributes ?? undefined) !== undefined
        if (needsTag) return voidElement('img', attributes)
        const image: PhrasingContent = {
          type: 'image',
          url: String(url ?? ''),
          alt,
          title: nonEmpty(title) ?? null,
        }
        return [{ type: 'paragraph', children: [image] }]
      },
    },
  }
}

const unsupported = '[Unsupported App content]'

/** An App block without a valid reference is replaced by a text, since nothing could ever open it. */
export function appBlockMarkdownRules(): Record<'app-block', MarkdownRule> {
  return {
    'app-block': {
      parse({ appId, entityId, typeKey, schemaVersion = '', fallbackTitle, fallbackSummary }) {
        const reference = entityReferenceSchema.safeParse({
          appId,
          entityId,
          typeKey,
          schemaVersion: /^\d+$/.test(schemaVersion) ? Number(schemaVersion) : schemaVersion,
          fallback: { title: fallbackTitle, ...(fallbackSummary && { summary: fallbackSummary }) },
        })
        return reference.success
          ? { type: 'app-block', ...reference.data, children: emptyText() }
          : { type: 'p', children: [{ text: unsupported }] }
      },
      serialize({ appId, entityId, typeKey, schemaVersion, fallback }) {
        const reference = entityReferenceSchema.safeParse({
          appId,
          entityId,
          typeKey,
          schemaVersion,
          fallback,
        })
        if (!reference.success)
          return [{ type: 'paragraph', children: [{ type: 'text', value: unsupported }] }]
        const { title, summary } = reference.data.fallback
        return voidElement('app-block', {
          appId,
          entityId,
          typeKey,
          schemaVersion,
          fallbackTitle: title,
          fallbackSummary: summary || undefined,
        })
      },
    },
  }
}
