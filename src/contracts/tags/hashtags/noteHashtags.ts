import { composed } from '../../composed.ts'
import { hashtagPattern, longestTagPath } from './hashtags.ts'
import { readableText } from './readableText.ts'
import { textBlocks } from './textBlocks.ts'

interface Hashtag {
  /** Some systems send "é" as two characters, which would be another tag. */
  path: string
  /** Its range in the Markdown, "#" included. */
  from: number
  to: number
}

function hashtagsIn(block: string): Hashtag[] {
  const shown = readableText(block)
  let at = 0
  let length = 0
  const placeOf = (index: number) => {
    for (; at < shown.length; at++) {
      const next = length + (shown[at]?.length ?? 0)
      if (next > index) break
      length = next
    }
    return at
  }
  return Array.from(shown.join('').matchAll(hashtagPattern), ({ 0: hashtag, 1: path = '', index }) => ({
    path: composed(path),
    from: placeOf(index),
    to: placeOf(index + hashtag.length - 1) + 1,
  })).filter(({ path }) => path.length <= longestTagPath)
}

/** The hashtags in the rendered note, in order: none in code, formulas, links, HTML attributes or front matter. */
function findHashtags(markdown: string): Hashtag[] {
  if (!markdown.includes('#')) return []
  return textBlocks(markdown)
    .filter(({ text }) => text.includes('#'))
    .flatMap(({ from: start, text }) =>
      hashtagsIn(text).map(({ path, from, to }) => ({ path, from: start + from, to: start + to })),
    )
}

/** The tags of a note, each once, in order of appearance. */
export const tagPathsOf = (markdown: string): string[] => [
  ...new Set(findHashtags(markdown).map(({ path }) => path)),
]

/** Replaces each hashtag with what `rewrite` returns for its path and source text. Nothing else changes. */
export function rewriteHashtags(
  markdown: string,
  rewrite: (path: string, written: string) => string,
): string {
  let rewritten = ''
  let done = 0
  for (const { path, from, to } of findHashtags(markdown)) {
    rewritten += markdown.slice(done, from) + rewrite(path, markdown.slice(from, to))
    done = to
  }
  return rewritten + markdown.slice(done)
}
