import type { ReactNode } from 'react'
import { replaceOutsideCode } from '../contracts/notes/outsideCode.ts'
import { frontMatter } from '../contracts/transfer/frontMatter.ts'
import { MarkdownFallback } from './elements/sourceFallbacks.tsx'
import { LruCache } from './LruCache.ts'
import type { MathPlugins } from './math/mathPlugins.ts'
import { isTooComplex } from './render/isTooComplex.ts'
import { markdownToHtml } from './render/markdownToHtml.ts'
import { renderHtml } from './render/renderHtml.tsx'
import { setTasks } from './tasks/setTasks.ts'
import { normalizeMarkdown, stripLineEnds } from './text/normalizeMarkdown.ts'
import { readableText } from './text/readableText.ts'

interface RenderedNote {
  elements: ReactNode
  /** The Markdown with all tasks unchecked. As long as it stays the same, the DOM nodes can be reused. */
  shape: string
  math?: MathPlugins
}

/** By length of their Markdown. */
const cache = new LruCache<RenderedNote>(500_000, ({ length }) => length)

/** Memoized: a scrolling list mounts the same notes again and again, and parsing takes longer than the rest of a card. */
export function renderNote(content: string, math?: MathPlugins): RenderedNote {
  const cached = cache.get(content)
  if (cached && cached.math === math) return cached
  const note = render(content, math)
  cache.set(content, note)
  return note
}

function render(content: string, math?: MathPlugins): RenderedNote {
  const text = preprocess(content)
  if (isTooComplex(text, math)) {
    return { elements: <MarkdownFallback source={readableText(content)} />, shape: content, math }
  }
  const html = markdownToHtml(text, math)
  const taskLines = Array.from(html.matchAll(/ data-line="(\d+)"/g), ([, line]) => Number(line))
  return {
    elements: renderHtml(html, math && limitFormulas(math.typeset)),
    shape: setTasks(content, taskLines, false),
    math,
  }
}

/**
 * Spaces at the start of a line, as the editor stores them. The browser would leave them out. Safari looks back from every
 * character of a long line unless something ahead is asked for first.
 */
const indent = /(?=&#x)(?<=^[ \t>]*)(?:&#x20;|&#x9;)[ \t]*/gm

/** Keeps the line numbers, by which tasks are found in the Markdown. */
function preprocess(content: string): string {
  const normalized = stripLineEnds(normalizeMarkdown(content.replace(/\r\n?/g, '\n')))
  const text = replaceOutsideCode(normalized, indent, ([spaces]) =>
    spaces.replace(/&#x20;| /g, '\u00A0').replace(/&#x9;|\t/g, '\u00A0'.repeat(4)),
  )
  return text.replace(frontMatter, (properties) => properties.replace(/[^\n]+/g, ''))
}

/** Characters, enough for some thousand usual formulas. */
const maxFormulaHtml = 4_000_000

/** Each formula has a limited size, but many of them can still block the page: the last ones of a note stay as source. */
function limitFormulas(typeset: MathPlugins['typeset']): MathPlugins['typeset'] {
  let remaining = maxFormulaHtml
  return (formula, isOnOwnLine) => {
    const html = remaining > 0 ? typeset(formula, isOnOwnLine) : ''
    remaining -= html.length
    return html
  }
}
