import type { Media } from '../../document.ts'
import { emptyText, type MarkdownRule, type MarkdownRules, voidElement } from './MarkdownRule.ts'
import { readProperties, writeProperties } from './properties.ts'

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

export const mediaMarkdownRules = (): MarkdownRules => ({
  video: mediaRule('video'),
  audio: mediaRule('audio'),
  file: mediaRule('file'),
  media_embed: mediaRule('media_embed'),
})
