import type { PhrasingContent } from 'mdast'
import { captionText } from '../../captionText.ts'
import type { Media } from '../../document.ts'
import { isBlobUrl } from '../isBlobUrl.ts'
import { type Attributes, writeTag } from '../tags.ts'
import { emptyText, html, type MarkdownRules, voidElement } from './MarkdownRule.ts'
import { keptAttributesOf, readProperties } from './properties.ts'

const names = {
  own: ['url', 'caption', 'link'],
  json: ['width', 'isUpload', 'initialWidth', 'initialHeight'],
}

const nonEmpty = (value: unknown) => (typeof value === 'string' && value ? value : undefined)

export const readImage = ({ src = '', alt = '', ...attributes }: Attributes): Media => ({
  type: 'img',
  url: src,
  caption: [{ text: alt }],
  ...readProperties(attributes, names),
  children: emptyText(),
})

/**
 * A picture with a size or an alignment needs a tag, since Markdown's own form has no place for them. An address
 * that lives only in this page is left out: nobody else could ever load it.
 */
export const imageMarkdownRules = (): MarkdownRules => ({
  img: {
    read: readImage,
    write(element) {
      const { url, caption, title, width, align, link, keptAttributes } = element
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
      const hasTag = (width ?? align ?? keptAttributes ?? undefined) !== undefined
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
