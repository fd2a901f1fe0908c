// Highlights code off the main thread: compiling a grammar takes several frames, and some code takes far longer.
import { highlight, loadGrammar, needsGrammar, type Token } from './highlighter.ts'

export interface HighlightRequest {
  source: string
  language: string
}

/** "started" precedes the tokens. "unavailable" replaces them if the grammar could not be loaded. */
export type HighlightResponse = Token[] | 'started' | 'unavailable'

const lineBreak = { text: '\n', className: '' }

const respond = (message: HighlightResponse) => self.postMessage(message)

async function handle({ source, language }: HighlightRequest) {
  while (needsGrammar(language)) if (!(await loadGrammar())) return respond('unavailable')
  respond('started')
  respond(highlight(source, language).flatMap((line, index) => (index > 0 ? [lineBreak, ...line] : line)))
}

self.addEventListener('message', ({ data }: MessageEvent<HighlightRequest>) => {
  handle(data).catch((error) => {
    // Retrying would fail the same way.
    console.error('Code is shown without colours:', error)
    respond([])
  })
})
