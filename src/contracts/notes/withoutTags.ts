import { boxTags } from './blockTags.ts'

const codeOrTag = new RegExp(`(\`[^\`]*\`)|</?(?:u|mark|kbd|sub|sup|${boxTags.join('|')})(?: [^<>]*)?>`, 'g')

/** Removes the tags that the editor writes around words and lines. In code, the same tags are somebody's words. */
export const withoutTags = (markdown: string): string => markdown.replace(codeOrTag, '$1')
