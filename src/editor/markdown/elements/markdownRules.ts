import type { EditorBlock } from '../../document.ts'
import type { Tag } from '../tags.ts'
import { appBlockMarkdownRules } from './appBlockMarkdownRules.ts'
import { boxMarkdownRules } from './boxMarkdownRules.ts'
import { imageMarkdownRules } from './imageMarkdownRules.ts'
import type { MarkdownRule, MarkdownRules } from './MarkdownRule.ts'
import { mediaMarkdownRules } from './mediaMarkdownRules.ts'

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
