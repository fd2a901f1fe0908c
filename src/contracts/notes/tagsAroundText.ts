import { boxTags } from './blockTags.ts'

/** Tags around words and lines, as the editor writes them. Others may be code. */
export const tagsAroundText = new RegExp(`</?(?:u|mark|kbd|sub|sup|${boxTags.join('|')})(?: [^<>]*)?>`, 'g')
