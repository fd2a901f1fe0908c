import { codeRanges } from './codeRanges.ts'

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
