import type { PhrasingContent } from 'mdast'
import { fromMarkdown } from 'mdast-util-from-markdown'
import { gfmFromMarkdown } from 'mdast-util-gfm'
import { mathFromMarkdown } from 'mdast-util-math'
import { gfm } from 'micromark-extension-gfm'
import { frontMatter } from '../transfer/frontMatter.ts'
import { noteMath } from './noteMath.ts'

/** In a tag, a formula, code or an address, which can go over several lines, an entity would be no blank. */
const words = new Set(['text', 'break', 'strong', 'emphasis', 'delete'])

/** The lines that begin in the middle of it. */
const linesInside = ({ position }: PhrasingContent) => {
  const { start, end } = position ?? { start: { line: 0 }, end: { line: 0 } }
  return Array.from({ length: end.line - start.line }, (_, index) => start.line + 1 + index)
}

const syntax = { extensions: [gfm(), noteMath()], mdastExtensions: [gfmFromMarkdown(), mathFromMarkdown()] }

/**
 * Keeps the blanks before lines of plain text, which place chords above their words. Markdown would drop them, and take such a line
 * below an empty one for code. Code has an empty line behind it, too.
 */
export function keepIndents(text: string): string {
  const isIndented = /^[ \t]+\S.*\n|\n[ \t]+\S/.test(text)
  if (!isIndented || frontMatter.test(text)) return text
  const lines = text.split(/\r\n?|\n/)
  let below = 0
  for (const block of fromMarkdown(text, syntax).children.toReversed()) {
    const { type, position } = block
    const { start, end } = position ?? { start: { line: 1 }, end: { line: 0 } }
    const isAboveText = end.line === below - 1 && /^(?: {4}| {0,3}\t)/.test(lines[start.line - 1] ?? '')
    const isText = type === 'paragraph' || (type === 'code' && isAboveText)
    below = isText ? start.line : 0
    if (!isText) continue
    const sources = type === 'paragraph' ? block.children.filter((part) => !words.has(part.type)) : []
    const kept = new Set(sources.flatMap(linesInside))
    for (let index = start.line - 1; index < end.line; index++) {
      if (kept.has(index + 1)) continue
      lines[index] = (lines[index] ?? '').replace(
        /^[ \t](?=.*\S)/,
        (blank) => `&#x${blank === ' ' ? 20 : 9};`,
      )
    }
  }
  return lines.join('\n')
}
