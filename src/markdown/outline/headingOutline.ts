import { matchesOutsideCode } from '../../contracts/notes/matchesOutsideCode.ts'
import { plainText } from '../../contracts/notes/plainText.ts'
import { normalizeMarkdown } from '../text/normalizeMarkdown.ts'

export interface OutlineHeading {
  /** From 1 to 3. */
  depth: number
  text: string
  index: number
}

/** The headings of a note: those in Markdown, else those in HTML. */
export function headingOutline(content = ''): OutlineHeading[] {
  const text = normalizeMarkdown(content)
  const hasText = (heading: Found) => heading.text !== ''
  const markdown = markdownHeadings(text).filter(hasText)
  const found = markdown.length > 0 ? markdown : htmlHeadings(text).filter(hasText)
  return found.map((heading, index) => ({ ...heading, index }))
}

type Found = Omit<OutlineHeading, 'index'>

const markdownHeadings = (content: string): Found[] =>
  matchesOutsideCode(content, /^[ \t]*(#{1,3})[ \t].+$/gm).map(([heading, marks = '']) => ({
    depth: marks.length,
    // "C#" is stored as it is or as "C\#".
    text: plainText(heading.trimEnd().replace(/(?<![#\\\p{L}\p{N}])#+$/u, '')),
  }))

const htmlHeadings = (content: string): Found[] =>
  Array.from(content.matchAll(/<h([1-3])\b[^<>]*>([\s\S]*?)<\/h\1\s*>/gi), ([, depth, text = '']) => ({
    depth: Number(depth),
    text: plainText(text),
  }))
