import { entityReferenceSchema } from '../../../contracts/entityReference.ts'
import type { EditorBlock, Media } from '../../document.ts'
import type { Tag } from '../tags.ts'
import { imageMarkdownRules } from './imageMarkdownRules.ts'
import {
  elementAround,
  emptyText,
  type MarkdownRule,
  type MarkdownRules,
  voidElement,
} from './MarkdownRule.ts'
import { type PropertyNames, readProperties, writeProperties } from './properties.ts'

const unsupported = '[Unsupported App content]'

/** An App block that names no entity properly is replaced by a text: nothing could ever open it. */
export const appBlockMarkdownRules = (): MarkdownRules => ({
  'app-block': {
    read({ appId, entityId, typeKey, schemaVersion = '', fallbackTitle, fallbackSummary }) {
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
    write({ appId, entityId, typeKey, schemaVersion, fallback }) {
      const reference = entityReferenceSchema.safeParse({ appId, entityId, typeKey, schemaVersion, fallback })
      if (!reference.success) return [{ type: 'paragraph', children: [{ type: 'text', value: unsupported }] }]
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
})

const boxRule = (type: 'callout' | 'column_group' | 'column', names: PropertyNames = {}): MarkdownRule => ({
  read: (attributes, children) => ({ type, ...readProperties(attributes, names), children: children() }),
  write: (element, children) => elementAround(type, writeProperties(element, names), children()),
})

const drawingNames = { own: ['id'], json: ['data', 'width'] }

/** The elements that hold blocks or stand for a part of the note itself. */
const boxMarkdownRules = (): MarkdownRules => ({
  callout: boxRule('callout'),
  column_group: boxRule('column_group', { own: ['id'] }),
  column: boxRule('column', { own: ['id'] }),
  toc: {
    read: () => ({ type: 'toc', children: emptyText() }),
    write: () => voidElement('toc'),
  },
  excalidraw: {
    read: (attributes) => ({
      type: 'excalidraw',
      ...readProperties(attributes, drawingNames),
      children: emptyText(),
    }),
    write: (element) => voidElement('excalidraw', writeProperties(element, drawingNames)),
  },
})

const names = { own: ['url'], json: ['width', 'isUpload', 'initialWidth', 'initialHeight', 'caption'] }

const mediaRule = (type: Exclude<Media['type'], 'img'>): MarkdownRule => ({
  read: ({ src = '', ...attributes }) => ({
    type,
    url: src,
    ...readProperties(attributes, names),
    children: emptyText(),
  }),
  write: (element) => voidElement(type, { src: element.url ?? '', ...writeProperties(element, names) }),
})

const mediaMarkdownRules = (): MarkdownRules => ({
  video: mediaRule('video'),
  audio: mediaRule('audio'),
  file: mediaRule('file'),
  media_embed: mediaRule('media_embed'),
})

/** The blocks that stand in a note as tags, by the name of their tag. */
const markdownRules: MarkdownRules = {
  ...boxMarkdownRules(),
  ...mediaMarkdownRules(),
  ...imageMarkdownRules(),
  ...appBlockMarkdownRules(),
}

export const ruleOf = (name: string): MarkdownRule | undefined =>
  Object.hasOwn(markdownRules, name) ? markdownRules[name] : undefined

/** The block that such a tag stands for. */
export const readTagBlock = ({ name, attributes }: Tag, children: () => EditorBlock[]): EditorBlock[] => {
  const block = ruleOf(name)?.read(attributes, children)
  return block ? [block] : []
}

const media = new Set(['img', 'video', 'audio', 'file', 'media_embed'])

/** Whether the tag is one of them. A `<video>` that names its sources inside is a piece of HTML like any other. */
export const isBlockTag = ({ name, part, attributes }: Tag): boolean =>
  !!ruleOf(name) && (!media.has(name) || part === 'end' || 'src' in attributes)
