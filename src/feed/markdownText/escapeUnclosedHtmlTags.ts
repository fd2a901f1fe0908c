import { matchesOutsideCode } from './outsideCode.ts'

/** An address between "<" and ">", as in `[plan](<my plan.pdf>)`, is no tag. */
const tag = /<!--|<\?|(?<!\](?:\(|:)\s*)<(\/?)([a-z][\w.-]*)(?:\s[^<>\n]*)?\/?>/gi

const voidTags = new Set(
  'area base br col embed hr img input link meta param source track wbr file audio video toc'.split(' '),
)

const isEscaped = (text: string, at: number) => {
  let backslashes = 0
  while (text[at - 1 - backslashes] === '\\') backslashes++
  return backslashes % 2 === 1
}

/** Where the tags, comments and instructions begin that are opened and never closed. */
function unclosedTags(text: string): number[] {
  const unclosed: number[] = []
  const open: { name: string; at: number }[] = []
  let hiddenUntil = 0
  for (const { 0: source, 1: closing, 2: name, index } of matchesOutsideCode(text, tag)) {
    if (index < hiddenUntil || isEscaped(text, index)) continue
    const end = source === '<!--' ? '-->' : '?>'
    const lowerName = name?.toLowerCase()
    if (!lowerName) {
      // Looking for the end only where there is one: a long row of beginnings would take minutes.
      if (text.lastIndexOf(end) < index + 2) unclosed.push(index)
      else hiddenUntil = text.indexOf(end, index + 2) + end.length
    } else if (source.endsWith('/>') || voidTags.has(lowerName)) continue
    else if (!closing) open.push({ name: lowerName, at: index })
    else if (open.at(-1)?.name === lowerName) open.pop()
  }
  return [...unclosed, ...open.map(({ at }) => at)].sort((one, other) => one - other)
}

function insertAt(text: string, places: number[], insert: string, replaced = 0): string {
  const parts = places.map((at, index) =>
    text.slice(index === 0 ? 0 : (places[index - 1] ?? 0) + replaced, at),
  )
  return [...parts, text.slice((places.at(-1) ?? -replaced) + replaced)].join(insert)
}

/** Shows a tag that nobody closes as text. Read as HTML, it would swallow the rest of the note. */
export const escapeUnclosedHtmlTags = (text: string): string => insertAt(text, unclosedTags(text), '&lt;', 1)

/** The same as an editor writes it, which does not touch what is escaped already. */
export const backslashUnclosedHtmlTags = (text: string): string => insertAt(text, unclosedTags(text), '\\')
