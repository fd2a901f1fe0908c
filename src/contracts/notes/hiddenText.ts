import { frontMatter } from '../transfer/frontMatter.ts'
import { sourceRanges } from './codeRanges.ts'

export function replaceHidden(markdown: string, replacement: (comment: string) => string): string {
  const text = markdown.replace(frontMatter, '')
  const { comments } = text.includes('<!--') && text.includes('-->') ? sourceRanges(text) : { comments: [] }
  const shown: string[] = []
  let done = 0
  for (const { from, to } of comments) {
    shown.push(text.slice(done, from), replacement(text.slice(from, to)))
    done = to
  }
  return shown.join('') + text.slice(done)
}

/** Removes front matter and all comments. */
export const withoutHiddenText = (markdown: string): string => replaceHidden(markdown, () => '')
