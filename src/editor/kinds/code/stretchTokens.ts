import type { Token } from '../../../markdown/code/highlighter.ts'
import { unchangedEnds } from '../../../platform/unchangedEnds.ts'

/** The tokens of a line after a change within it: those around the change stay, and one of them takes what is new. */
export function stretchTokens(tokens: Token[], line: string): Token[] {
  const before = tokens.map(({ text }) => text).join('')
  const { start, end: rest } = unchangedEnds(before, line)
  const end = before.length - rest
  let inserted = line.slice(start, line.length - rest)
  let offset = 0
  return tokens.map(({ text, className }) => {
    const from = offset
    offset += text.length
    const kept = text.slice(0, Math.max(0, start - from))
    // What is typed between two tokens goes to the first, as the browser has it.
    const takes = start < end ? offset > start : offset >= start
    const added = takes ? inserted : ''
    if (takes) inserted = ''
    return { text: kept + added + text.slice(Math.max(0, end - from)), className }
  })
}
