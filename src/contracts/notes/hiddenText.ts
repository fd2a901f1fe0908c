import { frontMatter } from '../transfer/frontMatter.ts'
import { codeRanges } from './codeRanges.ts'

/** Comments that the editor writes as markup. They say nothing. */
const isMarkup = (comment: string) => /^<!--(?:quenzo-unlinked| \/toggle )?-->$/.test(comment)

function replaceHidden(markdown: string, replacement: (comment: string) => string): string {
  const text = markdown.replace(frontMatter, '')
  const lastEnd = text.lastIndexOf('-->')
  const code = lastEnd < 0 ? [] : codeRanges(text)
  const shown: string[] = []
  let done = 0
  let next = 0
  let from = text.indexOf('<!--')
  // No comment begins behind the last end. Searching for one from each opening there would take minutes.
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

/** Empties what the page of a note never shows: comments in the text, and properties. The Markdown keeps its structure. */
export const withoutRemarks = (markdown: string): string =>
  replaceHidden(markdown, (comment) => (isMarkup(comment) ? comment : '<!---->'))

/** Removes them, and the comments that are markup. */
export const withoutHiddenText = (markdown: string): string => replaceHidden(markdown, () => '')
