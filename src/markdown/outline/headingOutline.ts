import { normalizeMarkdown } from '../text/normalizeMarkdown.ts'
import { stripInlineMarkdown } from '../text/stripInlineMarkdown.ts'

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

function markdownHeadings(content: string): Found[] {
  let isCode = false
  return content.split(/\r\n|[\r\n]/).flatMap((line): Found[] => {
    if (/^\s*(?:`{3}|~{3})/.test(line)) {
      isCode = !isCode
      return []
    }
    const [, marks, text] = /^\s*(#{1,3})\s+(.*)$/.exec(line) ?? []
    if (isCode || !marks || !text) return []
    return [{ depth: marks.length, text: stripInlineMarkdown(text.trimEnd().replace(/(?<!#)#+$/, '')) }]
  })
}

const htmlHeadings = (content: string): Found[] =>
  Array.from(content.matchAll(/<h([1-3])\b[^<>]*>([\s\S]*?)<\/h\1\s*>/gi), ([, depth, text = '']) => ({
    depth: Number(depth),
    text: stripInlineMarkdown(text),
  }))
