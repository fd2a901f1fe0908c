import { parse, preprocess } from 'micromark'
import type { MathPlugins } from '../math/loadMathPlugins.ts'
import { noteSyntax } from './noteSyntax.ts'

/**
 * The sources of a note's blocks of some kinds. Only the parser knows them for sure: whatever guesses can be made
 * to take a paragraph for code.
 */
export function blocksOf(markdown: string, kinds: readonly string[], math?: MathPlugins): string[] {
  const parser = parse({ extensions: noteSyntax(math) })
  // Its first step alone, which leaves the blocks with their readers. The next would read the texts, and that is slow.
  const lines = parser.document().write(preprocess()(markdown, undefined, true))
  const readers = new Set(lines.map(([, line]) => line._tokenizer))
  return [...readers]
    .flatMap((reader) => reader?.events ?? [])
    .filter(([step, { type }]) => step === 'enter' && kinds.includes(type))
    .map(([, { start, end }]) => markdown.slice(start.offset, end.offset))
}
