import { parse, postprocess, preprocess } from 'micromark'
import { gfm } from 'micromark-extension-gfm'
import { noteMath } from '../../../src/contracts/notes/noteMath.ts'

export interface MarkdownToken {
  type: string
  from: number
  to: number
  column: number
}

const extensions = [gfm(), noteMath()]

/**
 * Returns Markdown tokens with their offsets. The text must not start with a byte order mark, which would shift them.
 */
export function markdownTokens(text: string): MarkdownToken[] {
  const chunks = preprocess()(text, undefined, true)
  return postprocess(parse({ extensions }).document().write(chunks)).flatMap(
    ([event, { type, start, end }]) =>
      event === 'enter' ? [{ type, from: start.offset, to: end.offset, column: start.column }] : [],
  )
}
