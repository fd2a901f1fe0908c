import { codeStretches } from './codeStretches.ts'

/** The matches of a pattern that are no part of a sample of code. */
export function matchesOutsideCode(markdown: string, pattern: RegExp): RegExpExecArray[] {
  const matches = [...markdown.matchAll(pattern)]
  if (matches.length === 0) return matches
  const stretches = codeStretches(markdown)
  let next = 0
  return matches.filter(({ index }) => {
    while ((stretches[next]?.to ?? Infinity) <= index) next++
    return index < (stretches[next]?.from ?? Infinity)
  })
}

/** Replaces a pattern in a note but not in its samples of code, which would be changed for good. */
export function replaceOutsideCode(
  markdown: string,
  pattern: RegExp,
  replacement: string | ((match: RegExpExecArray) => string),
): string {
  let replaced = ''
  let done = 0
  for (const match of matchesOutsideCode(markdown, pattern)) {
    replaced += markdown.slice(done, match.index)
    replaced += typeof replacement === 'string' ? replacement : replacement(match)
    done = match.index + match[0].length
  }
  return replaced + markdown.slice(done)
}
