import katex, { type KatexOptions } from 'katex'
import { boundedMacros } from './boundedMacros.ts'

/** Elements inside one another. A fraction takes seven, and the browser crashes at about a thousand. */
const maxDepth = 250

/** Typesets a formula that anybody may have written. Returns an empty text if it is nested too deeply to be shown. */
export function typesetSafely(formula: string, options: KatexOptions): string {
  try {
    const html = katex.renderToString(formula, { ...options, macros: boundedMacros(formula) })
    return depthOf(html) > maxDepth ? '' : html
  } catch (error) {
    // Beyond some hundred levels, the typesetter's own recursion ends like this.
    if (error instanceof RangeError) return ''
    throw error
  }
}

function depthOf(html: string): number {
  let depth = 0
  let deepest = 0
  for (const [tag] of html.matchAll(/<[^>]+>/g)) {
    if (tag.startsWith('</')) depth -= 1
    else if (!tag.endsWith('/>')) depth += 1
    deepest = Math.max(deepest, depth)
  }
  return deepest
}
