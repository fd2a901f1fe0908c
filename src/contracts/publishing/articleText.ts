import { micromark } from 'micromark'
import { gfm, gfmHtml } from 'micromark-extension-gfm'
import { phraseEmphasis } from '../notes/phraseEmphasis.ts'
import { startOfText } from '../startOfText.ts'

/** Characters. Enough for an excerpt, without parsing long texts. */
const readCharacters = 2000

/** On lines of their own, as the editor writes them. */
const pictures = /^[ \t]*(?:(?:<img\s[^<>\n]*>|!\[[^[\]\n]*\]\([^()\n]*\))[ \t]*)+$/gm

/** What excerpts are made of. A dozen pictures would leave no room for words, and half of one would show its source. */
export const startOfArticle = (markdown: string): string =>
  startOfText(markdown.replace(pictures, ''), readCharacters)

/** What the parser doesn't know, or only with a definition that may stand further down than the text is read. */
const source: [RegExp, string][] = [
  // Formulas on lines of their own.
  [/^[^\S\n]*\$\$[\s\S]*?\$\$/gm, ''],
  // The frame of columns, whose name is none for the parser.
  [/<\/?column_group[^<>\n]*>/g, ''],
  // Days, which the editor writes as tags.
  [/<date value="([^"<>]*)"[^<>]*>/g, '$1'],
  // Addresses of notes, which only their author can open.
  [/ ?https?:\/\/[^\s()<>"'/]+\/detail\/?\?id=[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}/g, ''],
  // Empty paragraphs.
  [/^\u200b$/gm, ''],
  // Footnotes, and the addresses of links that stand elsewhere in the text.
  [/^ {0,3}\[[^[\]\n]+\]:.*$/gm, ''],
  [/\[\^[^[\]\s]+\]/g, ''],
  [/(!?)\[([^[\]\n]+)\]\[[^[\]\n]*\]/g, '$1[$2]()'],
  // Formulas within a line, but no prices. Those with commands are no text.
  [/(?<![\\$\w])\$(?=[^\s$])([^$\\\n]{1,500})(?<!\s)\$(?![$\w])/g, '$1'],
  [/ ?(?<![\\$\w])\$(?=[^\s$])[^$\n]{1,500}(?<!\s)\$(?![$\w])/g, ''],
  // Highlighted words, as other programs write them.
  [/==(?=\S)([^=\n]{1,500})(?<!\s)==/g, '$1'],
]

const syntax = {
  extensions: [gfm({ singleTilde: false }), phraseEmphasis],
  htmlExtensions: [gfmHtml()],
  allowDangerousHtml: true,
}

const characters: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', nbsp: ' ' }

/** Headings and list items end here. The parser lets no text contain this character. */
const end = '\0'

/** The text of an article in one line, as its page shows it, without pictures and code. Takes long for long ones. */
export const articleText = (markdown: string): string =>
  micromark(
    source.reduce((text, [signs, shown]) => text.replace(signs, shown), markdown),
    syntax,
  )
    .replace(/<pre>[\s\S]*?<\/pre>/g, '')
    .replace(/<\/(?:h\d|li)>/g, end)
    .replace(/<[^>]*>/g, '')
    .replace(/&(amp|lt|gt|quot|nbsp);/g, (_, name) => characters[name] ?? '')
    .replace(/\s+/g, ' ')
    .replace(/^[ \0]+|[ \0]+$/g, '')
    // In one line, they would read like one sentence.
    .replace(/([.,;:!?…。，；：！？]["')\]]*)?[ \0]*\0[ \0]*/g, (_, sentence) =>
      sentence ? `${sentence} ` : ' · ',
    )
