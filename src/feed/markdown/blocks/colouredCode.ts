import type { Token } from '../../../editor-elements/code/highlighter.ts'
import { Recent } from '../Recent.ts'
import type { ColourAnswer, ColourQuestion } from './colourWorker.ts'

/** Code that people scroll back to has its colours at once. */
const known = new Recent<Token[]>(200_000, ({ length }) => length)
const keyOf = ({ language, source }: ColourQuestion) => `${language}\n${source}`

/** Milliseconds. Whoever wants to can write code that a grammar reads for hours, and all other code would wait. */
const patience = 20_000

let worker: Worker | undefined
let queue: Promise<unknown> = Promise.resolve()

function ask(question: ColourQuestion): Promise<ColourAnswer> {
  worker ??= new Worker(new URL('./colourWorker.ts', import.meta.url), { type: 'module' })
  const asked = worker
  return new Promise((resolve) => {
    const giveUp = (answer?: ColourAnswer) => {
      clearTimeout(timer)
      asked.terminate()
      worker = undefined
      resolve(answer)
    }
    const timer = setTimeout(() => giveUp([]), patience)
    asked.onerror = (event) => {
      console.error('Code stays without colours for now:', event.message)
      giveUp()
    }
    asked.onmessage = ({ data }: MessageEvent<ColourAnswer>) => {
      // A new worker asks for a lost grammar again, which not every browser does for the same one.
      if (!data) return giveUp()
      clearTimeout(timer)
      resolve(data)
    }
    asked.postMessage(question)
  })
}

export const knownTokens = (question: ColourQuestion) => known.get(keyOf(question))

/**
 * The tokens of a piece of code; none where it stays plain. One piece is read at a time, and not at all when nobody
 * waits for it any more by its turn: people scroll on, and a text that is still arriving changes with each word.
 */
export function tokensOf(question: ColourQuestion, signal: AbortSignal): Promise<Token[]> {
  const tokens = queue.then(async () => {
    if (signal.aborted) return []
    const answer = knownTokens(question) ?? (await ask(question))
    if (answer) known.set(keyOf(question), answer)
    return answer ?? []
  })
  queue = tokens.catch(() => {})
  return tokens
}
