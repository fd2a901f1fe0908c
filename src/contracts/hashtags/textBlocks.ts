import { LineStart } from './LineStart.ts'

/** A paragraph, heading or table as it stands in the note, the marks of quotes and lists around it blanked. */
export interface TextBlock {
  from: number
  text: string
}

/** Deeper than anyone writes. Without a limit, a hostile note of nested lists takes minutes to read. */
const deepest = 100

const headingOrRule = /^(?:#{1,6}(?=\s|$)|([-*_])\s*(?:\1\s*){2,}$)/
/** "[name]: address" gives links elsewhere their target and shows nothing; "[^name]: " begins a footnote. */
const linkDefinition = /^\[[^\]^][^\]]*\]:\s*\S+(?:\s+["'(].*|\s*)$/
const elementTag = /^<(\/?)[a-z][^>]*(?<!\/)>\s*$/i

/** Says whether a line is the last one of a block that holds code, or nothing that anyone reads. */
type IsLast = (line: string) => boolean

function startOfCode(text: string): IsLast | undefined {
  const fence = /^(?:`{3,}(?=[^`]*$)|~{3,})/.exec(text)?.[0]
  if (fence) {
    return (line) => {
      const end = /^(?:`+|~+)(?=\s*$)/.exec(line)?.[0] ?? ''
      return end.length >= fence.length && end[0] === fence[0]
    }
  }
  const element = /^<(!--|(?:pre|script|style|textarea)(?=[\s>]))/i.exec(text)?.[1]?.toLowerCase()
  if (!element) return undefined
  const end = element === '!--' ? '-->' : `</${element}>`
  const isLast: IsLast = (line) => line.toLowerCase().includes(end)
  return isLast(text) ? undefined : isLast
}

/** The running text of a note, without its code blocks. */
export function textBlocks(markdown: string): TextBlock[] {
  const blocks: TextBlock[] = []
  const containers: number[] = []
  let elements = 0
  let paragraph: TextBlock | undefined
  let isLastOfCode: IsLast | undefined
  let from = 0

  const readLine = (line: string) => {
    const start = new LineStart(line)
    // The editor writes what stands in a column or a callout two blanks further in. That makes it no code.
    start.margin += Math.min(start.indent, elements * 2)
    let depth = 0
    while (depth < containers.length && start.continues(containers[depth])) depth++

    if (isLastOfCode && depth === containers.length) {
      if (isLastOfCode(line.slice(start.at))) isLastOfCode = undefined
      return
    }
    isLastOfCode = undefined
    if (start.isBlank) {
      containers.length = depth
      paragraph = undefined
      return
    }
    for (let width = start.opens(); width !== undefined && depth < deepest; width = start.opens()) {
      containers.length = depth
      containers.push(width)
      depth++
      paragraph = undefined
    }
    const text = line.slice(start.at)
    if (start.indent < 4) isLastOfCode = startOfCode(text)
    if (isLastOfCode) paragraph = undefined
    // A paragraph may go on without the marks around it.
    if (!paragraph) containers.length = depth
    if (isLastOfCode || start.isBlank || (start.indent > 3 && !paragraph)) return
    if (!paragraph && linkDefinition.test(text)) return

    const [, closes] = elementTag.exec(text) ?? []
    if (closes !== undefined) elements = Math.max(0, elements + (closes ? -1 : 1))
    if (!paragraph) {
      paragraph = { from, text: '' }
      blocks.push(paragraph)
    }
    paragraph.text += `${' '.repeat(start.at)}${text}\n`
    if (headingOrRule.test(text)) paragraph = undefined
  }

  for (const line of markdown.split('\n')) {
    readLine(line)
    from += line.length + 1
  }
  return blocks
}
