import { frontMatter } from '../../transfer/frontMatter.ts'
import { LineStart } from './LineStart.ts'

/** The source of a paragraph, heading or table. The markers of quotes and lists around it are blanked out. */
export interface TextBlock {
  from: number
  text: string
}

/** Without a limit, a hostile note of nested lists would take minutes to parse. */
const deepestNesting = 100

const headingOrRule = /^(?:#{1,6}(?=\s|$)|([-*_])\s*(?:\1\s*){2,}$)/
/** "[name]: address" renders nothing; "[^name]: " starts a footnote. */
const linkDefinition = /^\[[^\]^][^\]]*\]:\s*\S+(?:\s+["'(].*|\s*)$/
const elementTag = /^<(\/?)[a-z][^>]*(?<!\/)>\s*$/i

/** Whether a line ends a block of code, a formula or invisible HTML. */
type IsLast = (line: string) => boolean

function startOfCode(text: string): IsLast | undefined {
  const fence = /^(?:`{3,}(?=[^`]*$)|~{3,}|\${2,}(?=[^$]*$))/.exec(text)?.[0]
  if (fence) {
    return (line) => {
      const end = /^(?:`+|~+|\$+)(?=\s*$)/.exec(line)?.[0] ?? ''
      return end.length >= fence.length && end[0] === fence[0]
    }
  }
  const element = /^<(!--|(?:pre|script|style|textarea)(?=[\s>]))/i.exec(text)?.[1]?.toLowerCase()
  if (!element) return undefined
  const end = element === '!--' ? '-->' : `</${element}>`
  const isLast: IsLast = (line) => line.toLowerCase().includes(end)
  return isLast(text) ? undefined : isLast
}

/** Splits a note into its blocks of text, without front matter, code blocks and formulas. */
export function textBlocks(markdown: string): TextBlock[] {
  const blocks: TextBlock[] = []
  const containers: number[] = []
  let elements = 0
  let paragraph: TextBlock | undefined
  let isLastOfCode: IsLast | undefined
  let from = frontMatter.exec(markdown)?.[0].length ?? 0

  const readLine = (line: string) => {
    const start = new LineStart(line)
    // The editor indents the content of columns and callouts by two spaces, which does not make it code.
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
    for (let width = start.opens(); width !== undefined && depth < deepestNesting; width = start.opens()) {
      containers.length = depth
      containers.push(width)
      depth++
      paragraph = undefined
    }
    const text = line.slice(start.at)
    if (start.indent < 4) isLastOfCode = startOfCode(text)
    if (isLastOfCode) paragraph = undefined
    // A paragraph may continue without the markers of its containers.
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

  for (const line of markdown.slice(from).split('\n')) {
    readLine(line)
    from += line.length + 1
  }
  return blocks
}
