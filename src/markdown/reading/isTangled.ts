import { parse, preprocess } from 'micromark'
import type { MathPlugins } from '../math/loadMathPlugins.ts'
import { noteSyntax } from './noteSyntax.ts'

/** An empty line, or the next item of a list: no sign before it belongs to one behind it. */
const textEnd = /\n(?=[ \t>]*(?:\n|[-+*][ \t]|\d{1,9}[.)][ \t]))/
const deepNesting = /^(?:[ \t]*(?:>|[-+*][ \t]|\d{1,9}[.)][ \t])){40}/m
const signs = /[*_~[\]]/g
const mostSigns = 4000
/** Each looks for its heading in all that stands above it. */
const underlines = /^[ \t>]*(?:=+|-+)[ \t]*$/gm
const mostUnderlines = 2000

const belowTableHead = /^[ \t>:-]*\|[ \t|:-]*$/
const mostEmptyCells = 10_000
/** Where signs can belong together: not in code, and in each cell by itself. */
const texts = ['paragraph', 'atxHeadingText', 'setextHeadingText', 'tableContent']
const labels = /\[(?:\\.|[^\\[\]]){1,999}\]/gs
const mostRepeated = 2_000_000

const count = (text: string, sign: RegExp) => text.match(sign)?.length ?? 0

const hasManySigns = (text: string) => count(text, signs) > mostSigns

/** Short rows are filled up to the width of the head, so a table can have far more cells than characters. */
function cellsOf(markdown: string): number {
  let cells = 0
  let columns = 0
  for (const line of markdown.split('\n')) {
    if (/^[ \t]*$/.test(line)) columns = 0
    else if (belowTableHead.test(line)) columns = Math.max(columns, count(line, /-+/g))
    cells += columns
  }
  return cells
}

const labelsOf = (text: string) =>
  Array.from(text.matchAll(labels), ([label]) => label.replace(/[\s>]/g, '').toLowerCase().toUpperCase())

/** Each `[label]` is given the whole address and title of its definition. */
function repeatsTooMuch(markdown: string, math?: MathPlugins): boolean {
  const limit = markdown.length * 2 + mostRepeated
  if (!markdown.includes(']:') || count(markdown, /\[/g) * markdown.length <= limit) return false
  // Of those that share a label here, the longest counts.
  const definitions = blocksOf(markdown, ['definition'], math).sort((a, b) => a.length - b.length)
  const sizes = new Map(definitions.map((definition) => [labelsOf(definition)[0], definition.length]))
  return labelsOf(markdown).reduce((sum, label) => sum + (sizes.get(label) ?? 0), 0) > limit
}

/**
 * Whether it would take minutes to tell what belongs together in a note. Each sign of a text is held against all before
 * it: nobody writes thousands of them, but whoever wants to stop other people's pages does.
 */
export function isTangled(markdown: string, math?: MathPlugins): boolean {
  if (deepNesting.test(markdown)) return true
  if (markdown.includes('|') && cellsOf(markdown) > markdown.length + mostEmptyCells) return true
  if (markdown.length <= mostSigns) return false
  if (count(markdown, underlines) > mostUnderlines || repeatsTooMuch(markdown, math)) return true
  // The second look takes a parser, and hardly any note needs it.
  return markdown.split(textEnd).some(hasManySigns) && blocksOf(markdown, texts, math).some(hasManySigns)
}

/**
 * The sources of a note's blocks of some kinds. Only the parser knows them for sure: whatever guesses can be made
 * to take a paragraph for code.
 */
function blocksOf(markdown: string, kinds: readonly string[], math?: MathPlugins): string[] {
  const parser = parse({ extensions: noteSyntax(math) })
  // Its first step alone, which leaves the blocks with their readers. The next would read the texts, and that is slow.
  const lines = parser.document().write(preprocess()(markdown, undefined, true))
  const readers = new Set(lines.map(([, line]) => line._tokenizer))
  return [...readers]
    .flatMap((reader) => reader?.events ?? [])
    .filter(([step, { type }]) => step === 'enter' && kinds.includes(type))
    .map(([, { start, end }]) => markdown.slice(start.offset, end.offset))
}
