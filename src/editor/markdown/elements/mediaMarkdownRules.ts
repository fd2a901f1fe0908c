import type { Media } from '../../document.ts'
import {
  emptyText,
  type MarkdownRule,
  type MarkdownRules,
  readProperties,
  voidElement,
} from './MarkdownRule.ts'

const mediaRule = (type: Exclude<Media['type'], 'img'>): MarkdownRule => ({
  read: ({ src = '', ...attributes }) => ({
    type,
    url: src,
    ...readProperties(attributes, 'caption'),
    children: emptyText(),
  }),
  write: ({ children, type, url, ...properties }) => voidElement(type, { src: url ?? '', ...properties }),
})

export const mediaMarkdownRules = (): MarkdownRules => ({
  video: mediaRule('video'),
  audio: mediaRule('audio'),
  file: mediaRule('file'),
  media_embed: mediaRule('media_embed'),
})
