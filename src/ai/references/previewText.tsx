import { Fragment, type ReactNode, useMemo } from 'react'
import { inlineMarks } from '../../contracts/notes/inlineMarks.ts'

const image = /!\[([^[\]]*)\]\([^()]*\)/g
const link = /\[([^[\]]+)\]\([^()]*\)/g
const fence = /```(?:\w+)?\n?/g
const tag = /<[/a-z][^<>]*>/gi
const blockMark = /^\s{0,3}(?:#{1,6}|>|[-+*]|\d+\.)\s+/gm

/** Returns a note's text in one line, without Markdown syntax. */
export const stripMarkdownPreview = (markdown: string): string =>
  markdown
    .replace(image, '$1')
    .replace(link, '$1')
    .replace(fence, ' ')
    .replace(tag, ' ')
    .replace(blockMark, '')
    .replace(inlineMarks, '$1')
    .replace(/\s+/g, ' ')
    .trim()

/** More letters than two lines have. */
const longestPreview = 500

/** The beginning of a note in two lines, with the query highlighted. */
export function NotePreview({ content, query }: { content: string; query: string }) {
  const text = useMemo(() => stripMarkdownPreview(content).slice(0, longestPreview), [content])
  return <span>{highlightQuery(text, query)}</span>
}

function highlightQuery(text: string, query: string): ReactNode {
  const words = query.trim()
  if (!words) return text
  const pattern = new RegExp(`(${words.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')})`, 'gi')
  return text.split(pattern).map((part, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a text never changes
    <Fragment key={index}>
      {part.toLocaleLowerCase() === words.toLocaleLowerCase() ? <mark>{part}</mark> : part}
    </Fragment>
  ))
}
