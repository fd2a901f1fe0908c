// Colours code beside the page. To prepare a grammar takes several frames, and some code takes it far longer to read.
import {
  highlight,
  loadGrammar,
  needsGrammar,
  type Token,
} from '../../../editor-elements/code/highlighter.ts'

export interface ColourQuestion {
  source: string
  language: string
}

/** Nothing when the grammar could not be loaded. */
export type ColourAnswer = Token[] | undefined

const lineEnd = { text: '\n', className: '' }

async function tokensOf({ source, language }: ColourQuestion): Promise<ColourAnswer> {
  while (needsGrammar(language)) if (!(await loadGrammar())) return undefined
  return highlight(source, language).flatMap((line, index) => (index > 0 ? [lineEnd, ...line] : line))
}

self.addEventListener('message', ({ data }: MessageEvent<ColourQuestion>) => {
  tokensOf(data).then((tokens) => self.postMessage(tokens), reportError)
})
