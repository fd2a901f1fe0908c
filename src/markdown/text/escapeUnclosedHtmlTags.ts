import { boxTags } from '../../contracts/notes/blockTags.ts'
import { matchesOutsideCode } from '../../contracts/notes/matchesOutsideCode.ts'

/** Escapes tags that are never closed: as HTML, they would swallow the rest of the note. Those in `ignored` may stay open. */
export const escapeUnclosedHtmlTags = (text: string, ignored?: ReadonlySet<string>): string =>
  replaceAt(text, unclosedTags(text, ignored), 1, '&lt;')

/** The same with backslashes, as in Markdown that the editor writes. */
export const backslashUnclosedHtmlTags = (text: string): string =>
  replaceAt(text, unclosedTags(text), 0, '\\')

/**
 * A URL in angle brackets, as in `[plan](<my plan.pdf>)`, is not a tag, but `</mark>` behind "[Anna]:" is one. Safari looks
 * back from every character of a long line unless something ahead is asked for first.
 */
const title = /(?:\s+(?:"[^"\n]*"|'[^'\n]*'|\([^)\n]*\)))?/.source
const address = `(?=<)(?:(?<=\\]\\(\\s*)<[^<>\\n]*>(?=${title}\\s*\\))|(?<=\\]:[ \\t]*(?:\\n[ \\t]*)?)<(?!/[a-z])[^<>\\n]*>(?=${title}[ \\t]*(?:\\n|$)))`
const tag = new RegExp(`${address}|(<!--|<\\?)|<(/?)([a-z][\\w.-]*)(?:[^\\S\\n][^<>\\n]*)?/?>`, 'gi')

const voidTags = new Set(
  'area base br col embed hr img input link meta param source track wbr file audio video toc'.split(' '),
)

/** Without attributes, these show nothing: "cp <source> <file>" has them as words. */
const emptyTags = new Set(
  'area audio base embed file img input link meta param source track video'.split(' '),
)
const isBare = /^<[^\s/]*\s*>$|^<\//

const boxes = new Set<string>(boxTags)

const isEscaped = (text: string, at: number) => {
  let backslashes = 0
  while (text[at - 1 - backslashes] === '\\') backslashes++
  return backslashes % 2 === 1
}

const emptyLine = /\n[ \t]*\n/

/** Whether only quote and list markers precede an offset. Inline HTML, unlike a block of it, ends at an empty line. */
const isLineStart = (text: string, at: number) =>
  /^(?:[ \t]*(?:>|[-+*]|\d{1,9}[.)]))*[ \t]*$/.test(text.slice(text.lastIndexOf('\n', at - 1) + 1, at))

/** Returns the offsets of all tags, comments and processing instructions that are never closed. */
function unclosedTags(text: string, ignored: ReadonlySet<string> = voidTags): number[] {
  const unclosed: number[] = []
  const open: { name: string; at: number }[] = []
  /** Apart from the others, whose closing tags would not count behind them. */
  const openEmpty = new Map(Array.from(emptyTags, (name): [string, number[]] => [name, []]))
  /** The indexes of callouts and columns in `open`. */
  const openBoxes: number[] = []
  // Looked up once: searching for an end from every start would be quadratic.
  const lastEnds = { '-->': text.lastIndexOf('-->'), '?>': text.lastIndexOf('?>') }
  let hiddenUntil = 0
  for (const { 0: source, 1: hides, 2: closes, 3: name, index } of matchesOutsideCode(text, tag)) {
    if (index < hiddenUntil || isEscaped(text, index)) continue
    if (hides) {
      const end = hides === '<!--' ? '-->' : '?>'
      const to = lastEnds[end] < index + 2 ? -1 : text.indexOf(end, index + 2) + end.length
      if (to < 0 || (emptyLine.test(text.slice(index, to)) && !isLineStart(text, index))) unclosed.push(index)
      else hiddenUntil = to
    } else if (name && !source.endsWith('/>')) {
      const lowerName = name.toLowerCase()
      if (ignored.has(lowerName)) {
        const same = isBare.test(source) ? openEmpty.get(lowerName) : undefined
        if (closes) same?.pop()
        else same?.push(index)
        continue
      }
      const box = openBoxes.at(-1) ?? -1
      if (!closes) {
        if (boxes.has(lowerName)) openBoxes.push(open.length)
        open.push({ name: lowerName, at: index })
      } else if (open[box]?.name === lowerName) {
        // A tag that is left open in a callout would otherwise keep it from being closed.
        for (const { at } of open.splice(box).slice(1)) unclosed.push(at)
        openBoxes.pop()
      } else if (open.at(-1)?.name === lowerName) open.pop()
    }
  }
  return [...unclosed, ...open.map(({ at }) => at), ...[...openEmpty.values()].flat()].sort(
    (one, other) => one - other,
  )
}

function replaceAt(text: string, offsets: number[], length: number, replacement: string): string {
  let result = ''
  let done = 0
  for (const at of offsets) {
    result += text.slice(done, at) + replacement
    done = at + length
  }
  return result + text.slice(done)
}
