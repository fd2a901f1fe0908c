import { type BlockLayout, readLayout } from '../../../contracts/notes/blockLayout.ts'
import { boxTags } from '../../../contracts/notes/blockTags.ts'
import { codeRanges } from '../../../contracts/notes/codeRanges.ts'
import type { TextRange } from '../../../contracts/notes/readInline.ts'
import { toggleEnd } from '../toggleContent.ts'

interface SplitMarkdown {
  /** Each can be parsed alone. The results in a row are the document of the whole text. */
  parts: string[]
  /** The definitions of links and footnotes, which every part needs. */
  definitions: string
}

const bullet = /^[-*+] +[^\s\-*+]/
const task = /^[-*+] +\[[ xX]\] +\S/
const textStart = /^(?:#{1,6} |\p{L})/u

const maybeDefinition = /^[\s>*+\-\d.)]*\[[^\]\n]+\]:/
const definition =
  /^ {0,3}\[(?!\^)(?:[^\]\\\n]|\\.)+\]:[ \t]*\S+(?:[ \t]+(?:"[^"\n]*"|'[^'\n]*'|\([^)\n]*\)))?[ \t]*$/
const footnote = /^ {0,3}\[\^([^\]\s]+)\]:/
/** For example "[10:30]: called back". In a definition, only a title can follow the URL. */
const sentence = /^[^[]*\[[^^][^\]]*\]:[ \t]*\S+[ \t]+[^\s"'(]/

/**
 * Splits a long text, so that the first screenful can be shown before the rest is parsed. It splits only before a line
 * that certainly starts a new top-level block. In doubt, the text stays whole.
 */
export function splitMarkdown(markdown: string, sizes = { first: 3000, next: 2500 }): SplitMarkdown {
  const whole = { parts: [markdown], definitions: '' }
  if (markdown.length < sizes.first) return whole
  const covers = [codeRanges, htmlRanges, boxRanges, toggleRanges]
    .map((rangesOf) => rangesOf(markdown))
    .map(coverOf)
  const parts: string[] = []
  const definitions: string[] = []
  let start = 0
  let at = 0
  let isAfterBlank = true
  let isAfterDefinition = false
  let isInList = false
  // All items after a task are parsed as tasks, which a part that starts with them would not know.
  let listHasTask = false
  /**
   * What the last comment about looks belongs to: the next block, or a whole list. The numbers of a list depend on an
   * indented block before it, and only its own comment can tell that there is one.
   */
  let bound: 'block' | 'list' | 'indented' | undefined
  let layout: BlockLayout | undefined

  for (const line of markdown.split('\n')) {
    const [isCode, ...areCovered] = covers.map((cover) => cover(at))
    const isCovered = isCode || areCovered.includes(true)
    const [, name] = footnote.exec(line) ?? []
    if (!isCode && maybeDefinition.test(line) && (name || !sentence.test(line))) {
      if (isCovered || !(isAfterBlank || isAfterDefinition)) return whole
      if (name) definitions.push(`\n[^${name}]: -\n`)
      else if (definition.test(line)) definitions.push(line)
      else return whole
      isAfterDefinition = !name
    } else isAfterDefinition = false
    if (!isCovered) {
      const isItem: boolean = bullet.test(line) && (isAfterBlank || isInList)
      const isComment = isLayout(line)
      const isText = isAfterBlank && (isComment || textStart.test(line))
      if (isText && (bound === 'list' || (bound === 'indented' && !isComment))) bound = undefined
      const startsBlock = !bound && (isItem ? task.test(line) || !listHasTask : isText)
      if (startsBlock && at - start >= (parts.length > 0 ? sizes.next : sizes.first)) {
        parts.push(markdown.slice(start, at))
        start = at
      }
      if (/^\S/.test(line)) isInList = isItem
      listHasTask = task.test(line) || (listHasTask && (isItem || !/^\S/.test(line)))
    }
    const own = isCode ? undefined : readLayout(line)
    if (own) {
      bound = 'block'
      layout = own
    } else if (bound === 'block' && line.trim()) {
      bound = anyItem.test(line) ? 'list' : layout?.indent ? 'indented' : undefined
    }
    isAfterBlank = !isCovered && line.trim() === ''
    at += line.length + 1
  }
  return parts.length > 0
    ? { parts: [...parts, markdown.slice(start)], definitions: definitions.join('\n') }
    : whole
}

const anyItem = /^(?:[-*+]|\d{1,9}[.)])(?: |$)/
const isLayout = (line: string) => readLayout(line) !== undefined

const htmlBlock =
  /<!--[\s\S]*?(?:-->|$(?![\s\S]))|<\?[\s\S]*?(?:\?>|$(?![\s\S]))|<(pre|script|style|textarea)\b[\s\S]*?(?:<\/\1|$(?![\s\S]))/gi

/** The ranges of HTML blocks that may contain blank lines. */
const htmlRanges = (markdown: string): TextRange[] =>
  [...markdown.matchAll(htmlBlock)]
    .filter(([source]) => !isLayout(source))
    .map(({ 0: { length }, index }) => ({ from: index, to: index + length }))

const boxTag = new RegExp(`<(/?)(?:${boxTags.join('|')})\\b[^<>\\n]*>`, 'g')

/** The ranges of callouts and columns with their content. */
function boxRanges(markdown: string): TextRange[] {
  const ranges: TextRange[] = []
  let depth = 0
  let from = 0
  for (const { 0: tag, 1: closes, index } of markdown.matchAll(boxTag)) {
    if (depth === 0) from = index
    depth = Math.max(0, depth + (closes ? -1 : tag.endsWith('/>') ? 0 : 1))
    if (depth === 0) ranges.push({ from, to: index + tag.length })
  }
  if (depth > 0) ranges.push({ from, to: markdown.length })
  return ranges
}

/** The ranges of toggles with their content. */
function toggleRanges(markdown: string): TextRange[] {
  const ranges: TextRange[] = []
  if (!markdown.includes(toggleEnd)) return ranges
  const open: number[] = []
  for (const { 0: tag, index } of markdown.matchAll(/<toggle>|<!-- \/toggle -->/g)) {
    if (tag !== toggleEnd) open.push(index)
    else {
      const from = open.pop() ?? index
      while ((ranges.at(-1)?.from ?? -1) >= from) ranges.pop()
      ranges.push({ from, to: index + tag.length })
    }
  }
  return ranges
}

/** Returns a function that tells whether an offset is in one of the ranges. Its calls must have ascending offsets. */
function coverOf(ranges: TextRange[]) {
  let next = 0
  return (at: number) => {
    while ((ranges[next]?.to ?? Infinity) <= at) next++
    return (ranges[next]?.from ?? Infinity) <= at
  }
}
