// Colours code beside the page. To prepare a grammar takes several frames, and some code takes it far longer to read.
import { highlight, loadGrammar, needsGrammar, type Token } from '../code/highlighter.ts'

export interface ColourQuestion {
  source: string
  language: string
}

/** "reading" comes before the tokens, "lost" in their place when the grammar could not be loaded. */
export type ColourAnswer = Token[] | 'reading' | 'lost'

const lineEnd = { text: '\n', className: '' }

const answer = (message: ColourAnswer) => self.postMessage(message)

async function colour({ source, language }: ColourQuestion) {
  while (needsGrammar(language)) if (!(await loadGrammar())) return answer('lost')
  answer('reading')
  answer(highlight(source, language).flatMap((line, index) => (index > 0 ? [lineEnd, ...line] : line)))
}

self.addEventListener('message', ({ data }: MessageEvent<ColourQuestion>) => {
  colour(data).catch((error) => {
    // Another try would end the same way.
    console.error('Code stays without colours:', error)
    answer([])
  })
})
