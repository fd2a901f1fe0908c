import { codeRanges } from '../../contracts/notes/codeRanges.ts'

/** Returns the matches of a pattern that are not inside code or math. */
export function matchesOutsideCode(markdown: string, pattern: RegExp): RegExpExecArray[] {
  const matches = [...markdown.matchAll(pattern)]
  if (matches.length === 0) return matches
  const ranges = codeRanges(markdown)
  let next = 0
  return matches.filter(({ index }) => {
    while ((ranges[next]?.to ?? Infinity) <= index) next++
    return index < (ranges[next]?.from ?? Infinity)
  })
}

/** Replaces a pattern everywhere except in code and math, which must stay as written. */
export function replaceOutsideCode(
  markdown: string,
  pattern: RegExp,
  replacement: string | ((match: RegExpExecArray) => string),
): string {
  let result = ''
  let done = 0
  for (const match of matchesOutsideCode(markdown, pattern)) {
    result += markdown.slice(done, match.index)
    result += typeof replacement === 'string' ? replacement : replacement(match)
    done = match.index + match[0].length
  }
  return result + markdown.slice(done)
}
