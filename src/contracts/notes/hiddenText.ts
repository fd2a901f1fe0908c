import { frontMatter } from '../transfer/frontMatter.ts'
import { codeRanges } from './codeRanges.ts'

export function replaceHidden(markdown: string, replacement: (comment: string) => string): string {
  const text = markdown.replace(frontMatter, '')
  const lastEnd = text.lastIndexOf('-->')
  const code = lastEnd < 0 ? [] : codeRanges(text)
  const shown: string[] = []
  let done = 0
  let next = 0
  let from = text.indexOf('<!--')
  // There are no comments after the last "-->". Searching from each "<!--" there would take quadratic time.
  while (from >= 0 && from < lastEnd) {
    while ((code[next]?.to ?? Infinity) <= from) next++
    let end = code[next]?.to ?? 0
    if ((code[next]?.from ?? Infinity) > from) {
      end = text.indexOf('-->', from) + 3
      shown.push(text.slice(done, from), replacement(text.slice(from, end)))
      done = end
    }
    from = text.indexOf('<!--', end)
  }
  return shown.join('') + text.slice(done)
}

/** Removes front matter and all comments. */
export const withoutHiddenText = (markdown: string): string => replaceHidden(markdown, () => '')
