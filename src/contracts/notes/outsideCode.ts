import { matchesOutsideCode } from './matchesOutsideCode.ts'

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
