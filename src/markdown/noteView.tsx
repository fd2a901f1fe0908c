import type { ReactNode } from 'react'
import { MarkdownFallback } from './blocks/MarkdownFallback.tsx'
import type { MathPlugins } from './math/loadMathPlugins.ts'
import { Recent } from './Recent.ts'
import { isTangled } from './reading/isTangled.ts'
import { noteHtml } from './reading/noteHtml.ts'
import { readHtml } from './reading/readHtml.tsx'
import { setTasks } from './tasks/setTasks.ts'
import { frontMatter } from './text/frontMatter.ts'
import { normalizeMarkdown } from './text/normalizeMarkdown.ts'

interface NoteView {
  elements: ReactNode
  /** The note without its ticks: where it stays the same, so do the elements on screen. */
  shape: string
  math?: MathPlugins
}

/** Every line keeps its number, by which tasks are found in the note. */
function readableText(content: string): string {
  const text = normalizeMarkdown(content.replace(/\r\n?/g, '\n'))
  return text.replace(frontMatter, (properties) => properties.replace(/[^\n]+/g, ''))
}

function makeView(content: string, math?: MathPlugins): NoteView {
  const text = readableText(content)
  if (isTangled(text, math)) return { elements: <MarkdownFallback source={content} />, shape: content, math }
  const html = noteHtml(text, math)
  const taskLines = Array.from(html.matchAll(/ data-line="(\d+)"/g), ([, line]) => Number(line))
  return {
    elements: readHtml(html, math && rationed(math.typeset)),
    shape: setTasks(content, taskLines, false),
    math,
  }
}

/** Half a million characters of notes. */
const views = new Recent<NoteView>(500_000, ({ length }) => length)

/**
 * What a note shows. A list that scrolls shows the same notes again and again, and reading one takes longer than all
 * the rest of its card.
 */
export function noteView(content: string, math?: MathPlugins): NoteView {
  const known = views.get(content)
  if (known && known.math === math) return known
  const view = makeView(content, math)
  views.set(content, view)
  return view
}

/** Characters of HTML: some thousand usual formulas. */
const mostHtml = 4_000_000

/** The typesetter for one note. Formulas that are small enough each can stop the page together: the last stay as typed. */
function rationed(typeset: MathPlugins['typeset']): MathPlugins['typeset'] {
  let left = mostHtml
  return (formula, isOnOwnLine) => {
    const html = left > 0 ? typeset(formula, isOnOwnLine) : ''
    left -= html.length
    return html
  }
}
