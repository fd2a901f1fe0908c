import type { PhrasingContent } from 'mdast'
import type { Media } from '../../document.ts'
import { isBlobUrl } from '../isBlobUrl.ts'
import { type Attributes, writeTag } from '../tags.ts'
import { emptyText, html, type MarkdownRules, readProperties, voidElement } from './MarkdownRule.ts'

const textOf = (caption: unknown): string =>
  Array.isArray(caption) ? caption.map(({ text }: { text?: string }) => text ?? '').join('') : ''

const nonEmpty = (value: unknown) => (typeof value === 'string' && value ? value : undefined)

export const readImage = ({ src = '', alt = '', ...attributes }: Attributes): Media => ({
  type: 'img',
  url: src,
  caption: [{ text: alt }],
  ...readProperties(attributes),
  children: emptyText(),
})

/**
 * A picture with a size or an alignment needs a tag, since Markdown's own form has no place for them. An address
 * that lives only in this page is left out: nobody else could ever load it.
 */
export const imageMarkdownRules = (): MarkdownRules => ({
  img: {
    read: readImage,
    write({ url, caption, title, width, align, link }) {
      if (isBlobUrl(url)) return [{ type: 'paragraph', children: [] }]
      const alt = textOf(caption)
      const attributes = {
        src: url ?? '',
        alt: nonEmpty(alt),
        title: nonEmpty(title),
        width,
        align: nonEmpty(align),
      }
      const hasTag = (width ?? align ?? undefined) !== undefined
      if (typeof link === 'string') {
        const image: PhrasingContent = html(writeTag('img', attributes, ' /'))
        return [{ type: 'paragraph', children: [{ type: 'link', url: link, children: [image] }] }]
      }
      if (hasTag) return voidElement('img', attributes)
      const image: PhrasingContent = {
        type: 'image',
        url: String(url ?? ''),
        alt,
        title: nonEmpty(title) ?? null,
      }
      return [{ type: 'paragraph', children: [image] }]
    },
  },
})
