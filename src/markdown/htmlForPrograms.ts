import { createElement } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { finishPassage } from './copyPassage.ts'
import { Copied } from './elements/Copied.ts'
import { loadedMathPlugins } from './math/loadMathPlugins.ts'
import { renderNote } from './renderNote.tsx'
import { withoutLayouts } from './text/withoutLayouts.ts'

/** The HTML of a text for mails and word processors: the same as if it was selected where notes are read. */
export function htmlForPrograms(markdown: string): string {
  const page = document.createElement('div')
  const root = createRoot(page)
  const { elements } = renderNote(withoutLayouts(markdown), loadedMathPlugins())
  flushSync(() => root.render(createElement(Copied, { value: true }, elements)))
  const passage = document.createElement('div')
  passage.append(...page.cloneNode(true).childNodes)
  root.unmount()
  return finishPassage(passage)
}

/** By this format, notes get a copied one as it is stored. */
export const noteFormat = 'text/markdown'
