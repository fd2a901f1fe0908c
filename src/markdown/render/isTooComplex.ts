import { parse, preprocess } from 'micromark'
import type { MathPlugins } from '../math/mathPlugins.ts'
import { noteSyntax } from './markdownToHtml.ts'

const maxMarkers = 4000
const maxUnderlines = 2000
const maxEmptyCells = 10_000
const maxRepeated = 2_000_000

/** The blocks in which inline markers are matched: not code, and each table cell on its own. */
const inlineContainers = ['paragraph', 'atxHeadingText', 'setextHeadingText', 'tableContent']

/**
 * Whether parsing a note would block the page for minutes. Matching inline markers is quadratic: nobody writes
 * thousands of them in one paragraph, except to attack other people's pages.
 */
export function isTooComplex(markdown: string, math?: MathPlugins): boolean {
  // Even the block pass takes minutes with these.
  if (count(markdown, underlines) > maxUnderlines) return true
  if (nestsTooDeep(markdown, math)) return true
  if (markdown.includes('|') && countCells(markdown) > markdown.length + maxEmptyCells) return true
  if (markdown.length <= maxMarkers) return false
  if (repeatsTooMuch(markdown, math)) return true
  // The exact check needs a parser, and hardly any note gets that far.
  return (
    markdown.split(paragraphEnd).some(hasManyMarkers) &&
    blocksOf(markdown, inlineContainers, math).some(hasManyMarkers)
  )
}

/** An empty line or the next list item: no marker before it matches one after it. */
const paragraphEnd = /\n(?=[ \t>]*(?:\n|[-+*][ \t]|\d{1,9}[.)][ \t]))/
/** A line of nothing but "- - -" is a divider. */
const deepNesting =
  /^(?![ \t]*([-*])[ \t]*(?:\1[ \t]*)*$)([ \t]*)(?:[ \t]*(?:>|[-+*][ \t]|\d{1,9}[.)][ \t])){40}.*/gm
const markers = /[*_~[\]]/g
/** For each, the parser searches all lines above for the heading text. */
const underlines = /^[ \t>]*(?:=+|-+)[ \t]*$/gm
const tableDelimiterRow = /^[ \t>:-]*\|[ \t|:-]*$/
const labels = /\[(?:\\.|[^\\[\]]){1,999}\]/gs

const count = (text: string, pattern: RegExp) => text.match(pattern)?.length ?? 0

/** Escaped ones match nothing. */
const hasManyMarkers = (text: string) => count(text.replace(/\\./g, ''), markers) > maxMarkers

/** Terminals and logs have such lines too, and in code they are text. */
function nestsTooDeep(markdown: string, math?: MathPlugins): boolean {
  const mark = '\uE000'
  // Without its indent, code in a list would end there.
  const flat = markdown.replace(deepNesting, `$2${mark}`)
  if (flat === markdown) return false
  return flat.split(mark).length > blocksOf(flat, ['codeFenced'], math).join('').split(mark).length
}

/** Short rows are padded to the width of the head, so a table can have far more cells than characters. */
function countCells(markdown: string): number {
  let cells = 0
  let columns = 0
  for (const line of markdown.split('\n')) {
    if (/^[ \t]*$/.test(line)) columns = 0
    else if (tableDelimiterRow.test(line)) columns = Math.max(columns, count(line, /-+/g))
    cells += columns
  }
  return cells
}

const labelsOf = (text: string) =>
  Array.from(text.matchAll(labels), ([label]) => label.replace(/[\s>]/g, '').toLowerCase().toUpperCase())

/** The HTML repeats the whole URL and title of a definition for each `[label]` that refers to it. */
function repeatsTooMuch(markdown: string, math?: MathPlugins): boolean {
  const limit = markdown.length * 2 + maxRepeated
  if (!markdown.includes(']:') || count(markdown, /\[/g) * markdown.length <= limit) return false
  // Sorted, so that the longest definition of a label wins.
  const definitions = blocksOf(markdown, ['definition'], math).sort((a, b) => a.length - b.length)
  const sizes = new Map(definitions.map((definition) => [labelsOf(definition)[0], definition.length]))
  return labelsOf(markdown).reduce((sum, label) => sum + (sizes.get(label) ?? 0), 0) > limit
}

/**
 * Returns the source of all blocks of some token types. This needs the real parser: a heuristic could be tricked into
 * taking a paragraph for code.
 */
function blocksOf(markdown: string, types: readonly string[], math?: MathPlugins): string[] {
  const parser = parse({ extensions: noteSyntax(math) })
  // Runs only the block pass, which leaves the blocks in the tokenizers. The inline pass is the slow one.
  const lines = parser.document().write(preprocess()(markdown, undefined, true))
  const tokenizers = new Set(lines.map(([, line]) => line._tokenizer))
  return [...tokenizers]
    .flatMap((tokenizer) => tokenizer?.events ?? [])
    .filter(([step, { type }]) => step === 'enter' && types.includes(type))
    .map(([, { start, end }]) => markdown.slice(start.offset, end.offset))
}
