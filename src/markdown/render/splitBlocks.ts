import { parse, postprocess, preprocess } from 'micromark'
import { noteMath } from '../../contracts/notes/noteMath.ts'
import { noteSyntax } from './markdownToHtml.ts'
import { openBoxes } from './openBoxes.ts'

/** The top-level blocks of a text. What follows a block can't change those before it, except by definitions. */
interface AnswerBlocks {
  /** The sources of blocks that are complete. */
  finished: readonly string[]
  /** The last block, which may go on growing. */
  last: string
  /** The number of characters in the finished blocks. */
  length: number
}

export const noBlocks: AnswerBlocks = { finished: [], last: '', length: 0 }

/** Splits a text that has grown since `before`. Only the last block and what is new are parsed. */
export function splitBlocks(text: string, before = noBlocks): AnswerBlocks {
  const known = before.length <= text.length ? before : noBlocks
  const rest = text.slice(known.length)
  // "2" could become a paragraph, or the next item of the list above.
  const starts = blockStarts(rest.slice(0, rest.lastIndexOf('\n') + 1))
  const lastStart = starts.at(-1) ?? 0
  const added = starts.slice(0, -1).map((start, index) => rest.slice(start, starts[index + 1]))
  return {
    finished: added.length > 0 ? [...known.finished, ...added] : known.finished,
    last: rest.slice(lastStart),
    length: known.length + lastStart,
  }
}

/** In a formula, a line may begin with "+" or "-", which would make a list. */
const syntax = [...noteSyntax(), noteMath()]

function blockStarts(text: string): number[] {
  const events = postprocess(
    parse({ extensions: syntax })
      .document()
      .write(preprocess()(text, undefined, true)),
  )
  const starts: number[] = []
  let depth = 0
  /** The parser takes each tag and paragraph of a callout for a block. */
  let open: string[] = []
  for (const [step, { type, start, end }] of events) {
    if (step === 'exit') {
      depth--
      continue
    }
    if (depth++ > 0 || blanks.has(type)) continue
    if (open.length === 0) starts.push(start.offset)
    if (!type.startsWith('code')) open = openBoxes(text.slice(start.offset, end.offset), open)
  }
  return starts
}

const blanks = new Set(['lineEnding', 'lineEndingBlank', 'linePrefix', 'whitespace'])
