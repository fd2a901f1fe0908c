import { Fragment, type ReactNode, useMemo } from 'react'
import { withoutHiddenText } from '../../contracts/notes/hiddenText.ts'
import { plainText, withoutItemNumbers } from '../../contracts/notes/plainText.ts'

const fence = /```(?:\w+)?\n?/g

/** Returns a note's text in one line, without Markdown syntax. */
export const stripMarkdownPreview = (markdown: string): string =>
  plainText(withoutItemNumbers(withoutHiddenText(markdown)).replace(fence, ' '))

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
  // Every second part is a hit.
  return text.split(pattern).map((part, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a text never changes
    <Fragment key={index}>{index % 2 ? <mark>{part}</mark> : part}</Fragment>
  ))
}
