import { type ComponentProps, useEffect, useState } from 'react'
import type { Token } from '../code/highlighter.ts'
import { Recent } from '../Recent.ts'
import type { ColourAnswer, ColourQuestion } from './colourWorker.ts'
import { languageOf } from './languageOf.ts'

interface HighlightedCodeProps extends ComponentProps<'div'> {
  source: string
}

/** Milliseconds until a grammar that was lost is asked for again. */
const firstPause = 3000
const longestPause = 60_000

/** The tokens of the code, or of as much of its beginning as has been read: code that is still arriving must not blink. */
function useTokens(source: string, language: string | undefined): Token[] {
  const [last, setLast] = useState<{ source: string; language: string; tokens: Token[] }>()
  const known = language ? knownTokens({ source, language }) : []
  useEffect(() => {
    if (!language) return
    const shown = new AbortController()
    const ask = async (pause: number) => {
      const tokens = await tokensOf({ source, language }, shown.signal)
      if (tokens) return setLast({ source, language, tokens })
      if (!shown.signal.aborted) setTimeout(ask, pause, Math.min(2 * pause, longestPause))
    }
    ask(firstPause).catch((error) => console.error('Code stays without colours:', error))
    return () => shown.abort()
  }, [source, language])
  return known ?? (last && last.language === language && source.startsWith(last.source) ? last.tokens : [])
}

export function HighlightedCode({ className, source, ...rest }: HighlightedCodeProps) {
  const tokens = useTokens(source, languageOf(className))
  const read = tokens.reduce((sum, { text }) => sum + text.length, 0)
  return (
    <div className="code-text" {...rest}>
      <code>
        {tokens.map((token, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a token is its place
          <span key={index} className={token.className || undefined}>
            {token.text}
          </span>
        ))}
        {source.slice(read)}
      </code>
    </div>
  )
}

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

const knownTokens = (question: ColourQuestion) => known.get(keyOf(question))

/**
 * The tokens of a piece of code: none where it stays plain, and no answer where it is worth another try. One piece is
 * read at a time, and not at all when nobody waits for it any more by its turn: people scroll on, and a text that is
 * still arriving changes with each word.
 */
function tokensOf(question: ColourQuestion, signal: AbortSignal): Promise<Token[] | undefined> {
  const tokens = queue.then(async () => {
    if (signal.aborted) return undefined
    const answer = knownTokens(question) ?? (await ask(question))
    if (answer) known.set(keyOf(question), answer)
    return answer
  })
  queue = tokens.catch(() => {})
  return tokens
}
