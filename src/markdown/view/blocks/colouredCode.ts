import type { Token } from '../../code/highlighter.ts'
import { Recent } from '../Recent.ts'
import type { ColourAnswer, ColourQuestion } from './colourWorker.ts'

/** Code that people scroll back to has its colours at once. */
const known = new Recent<Token[]>(200_000, ({ length }) => length)
const keyOf = ({ language, source }: ColourQuestion) => `${language}\n${source}`

/** Milliseconds. Whoever wants to can write code that a grammar reads for hours, and all other code would wait. */
const patience = 20_000
/** The same for a download that neither ends nor fails. */
const downloadPatience = 120_000

let worker: Worker | undefined
let queue: Promise<unknown> = Promise.resolve()

function ask(question: ColourQuestion): Promise<Token[] | undefined> {
  worker ??= new Worker(new URL('./colourWorker.ts', import.meta.url), { type: 'module' })
  const asked = worker
  return new Promise((resolve) => {
    let timer = setTimeout(() => dismiss(), downloadPatience)
    const dismiss = (tokens?: Token[]) => {
      clearTimeout(timer)
      asked.terminate()
      worker = undefined
      resolve(tokens)
    }
    asked.onerror = (event) => {
      console.error('Code stays without colours for now:', event.message)
      dismiss()
    }
    asked.onmessage = ({ data }: MessageEvent<ColourAnswer>) => {
      clearTimeout(timer)
      if (data === 'reading') timer = setTimeout(() => dismiss([]), patience)
      // A new worker asks for a lost grammar again, which not every browser does for the same one.
      else if (data === 'lost') dismiss()
      else resolve(data)
    }
    asked.postMessage(question)
  })
}

export const knownTokens = (question: ColourQuestion) => known.get(keyOf(question))

/**
 * The tokens of a piece of code: none where it stays plain, and no answer where it is worth another try. One piece is
 * read at a time, and not at all when nobody waits for it any more by its turn: people scroll on, and a text that is
 * still arriving changes with each word.
 */
export function tokensOf(question: ColourQuestion, signal: AbortSignal): Promise<Token[] | undefined> {
  const tokens = queue.then(async () => {
    if (signal.aborted) return undefined
    const answer = knownTokens(question) ?? (await ask(question))
    if (answer) known.set(keyOf(question), answer)
    return answer
  })
  queue = tokens.catch(() => {})
  return tokens
}
