import { codeStretches, type Stretch } from '../../../markdown/text/codeStretches.ts'

export interface CutMarkdown {
  /** Each can be read on its own. Their documents in a row are that of the whole text. */
  parts: string[]
  /** The targets of links and footnotes, which every part needs to know. */
  definitions: string
}

// A block of HTML may hold empty lines, and what stands in an element of ours belongs to it.
const closedStretch =
  /<!--[\s\S]*?(?:-->|$(?![\s\S]))|<\?[\s\S]*?(?:\?>|$(?![\s\S]))|<(pre|script|style|textarea)\b[\s\S]*?(?:<\/\1|$(?![\s\S]))/gi
const containerTag = /<(\/?)(?:callout|column_group|column)\b[^<>\n]*>/g

const definition =
  /^ {0,3}\[(?!\^)(?:[^\]\\\n]|\\.)+\]:[ \t]*\S+(?:[ \t]+(?:"[^"\n]*"|'[^'\n]*'|\([^)\n]*\)))?[ \t]*$/
const footnote = /^ {0,3}\[\^([^\]\s]+)\]:/

function containerStretches(markdown: string): Stretch[] {
  const stretches: Stretch[] = []
  let depth = 0
  let from = 0
  for (const { 0: tag, 1: closes, index } of markdown.matchAll(containerTag)) {
    if (depth === 0) from = index
    depth = Math.max(0, depth + (closes ? -1 : tag.endsWith('/>') ? 0 : 1))
    if (depth === 0) stretches.push({ from, to: index + tag.length })
  }
  if (depth > 0) stretches.push({ from, to: markdown.length })
  return stretches
}

/** Answers whether one of the stretches covers a place, for rising places. */
function coverOf(stretches: Stretch[]) {
  let next = 0
  return (at: number) => {
    while ((stretches[next]?.to ?? Infinity) <= at) next++
    return (stretches[next]?.from ?? Infinity) <= at
  }
}

const bullet = /^[-*+] +[^\s\-*+]/
const task = /^[-*+] +\[[ xX]\] +\S/
const textStart = /^(?:#{1,6} |\p{L})/u
const maybeDefinition = /^[\s>*+\-\d.)]*\[[^\]\n]+\]:/
/** As in "[10:30]: called back". An address has at most a title behind it. */
const sentence = /^[^[]*\[[^^][^\]]*\]:[ \t]*\S+[ \t]+[^\s"'(]/

/**
 * Cuts a long text so that its first screenful can be shown before the rest is read. It cuts only where a block
 * certainly begins that no earlier one can hold; where the text leaves a doubt, it stays in one piece.
 */
export function cutMarkdown(markdown: string, sizes = { first: 3000, next: 2500 }): CutMarkdown {
  const whole = { parts: [markdown], definitions: '' }
  if (markdown.length < sizes.first) return whole
  const closed = [...markdown.matchAll(closedStretch)].map(({ 0: { length }, index }) => ({
    from: index,
    to: index + length,
  }))
  const covers = [codeStretches(markdown), closed, containerStretches(markdown)].map(coverOf)
  const parts: string[] = []
  const definitions: string[] = []
  let start = 0
  let at = 0
  let isAfterBlank = true
  let isAfterDefinition = false
  let isInList = false
  // All items behind a task are tasks, which a part that begins with them could not know.
  let listHasTask = false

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
      const begins = isItem ? task.test(line) || !listHasTask : isAfterBlank && textStart.test(line)
      if (begins && at - start >= (parts.length > 0 ? sizes.next : sizes.first)) {
        parts.push(markdown.slice(start, at))
        start = at
      }
      if (/^\S/.test(line)) isInList = isItem
      listHasTask = task.test(line) || (listHasTask && (isItem || !/^\S/.test(line)))
    }
    isAfterBlank = !isCovered && line.trim() === ''
    at += line.length + 1
  }
  return parts.length > 0
    ? { parts: [...parts, markdown.slice(start)], definitions: definitions.join('\n') }
    : whole
}
