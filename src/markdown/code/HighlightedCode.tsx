import { type ComponentProps, useEffect, useState } from 'react'
import { LruCache } from '../LruCache.ts'
import type { Token } from './highlighter.ts'
import type { HighlightRequest, HighlightResponse } from './highlightWorker.ts'
import { languageOf } from './languageOf.ts'

interface HighlightedCodeProps extends ComponentProps<'div'> {
  source: string
}

export function HighlightedCode({ className, source, ...rest }: HighlightedCodeProps) {
  const language = languageOf(className)
  const tokens = useTokens(source, language)
  const highlightedLength = tokens.reduce((sum, { text }) => sum + text.length, 0)
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: in Safari, the arrow keys scroll only what has the focus
    <div tabIndex={0} className="code-text" data-language={language} {...rest}>
      {/* A new element when the colours arrive: React looks through all that follow for each that it adds to an old one. */}
      <code key={tokens.length > 0 ? 'coloured' : 'plain'}>
        {tokens.map((token, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: tokens have no other identity
          <span key={index} className={token.className || undefined}>
            {token.text}
          </span>
        ))}
        {source.slice(highlightedLength)}
      </code>
    </div>
  )
}

/** Milliseconds before loading a grammar is retried. The delay doubles each time. */
const firstRetryDelay = 3000
const maxRetryDelay = 60_000

/** While code is being streamed, the tokens of its previous version are returned, so that it does not flicker. */
function useTokens(source: string, language: string | undefined): Token[] {
  const [last, setLast] = useState<{ source: string; language: string; tokens: Token[] }>()
  const cached = language ? cachedTokens({ source, language }) : []
  useEffect(() => {
    if (!language) return
    const controller = new AbortController()
    const load = async (retryDelay: number) => {
      const tokens = await requestTokens({ source, language }, controller.signal)
      if (tokens) return setLast({ source, language, tokens })
      if (!controller.signal.aborted) setTimeout(load, retryDelay, Math.min(2 * retryDelay, maxRetryDelay))
    }
    load(firstRetryDelay).catch((error) => console.error('Code is shown without colours:', error))
    return () => controller.abort()
  }, [source, language])
  return cached ?? (last && last.language === language && source.startsWith(last.source) ? last.tokens : [])
}

/** Code is highlighted at once when its card mounts again. */
const cache = new LruCache<Token[]>(200_000, ({ length }) => length)
const cacheKey = ({ language, source }: HighlightRequest) => `${language}\n${source}`
const cachedTokens = (request: HighlightRequest) => cache.get(cacheKey(request))

let queue: Promise<unknown> = Promise.resolve()

/**
 * Returns no tokens for code that stays plain, and undefined if it is worth a retry. Requests run one at a time, and
 * aborted ones are skipped: cards unmount while users scroll, and streamed code changes with each word.
 */
function requestTokens(request: HighlightRequest, signal: AbortSignal): Promise<Token[] | undefined> {
  const result = queue.then(async () => {
    if (signal.aborted) return undefined
    const tokens = cachedTokens(request) ?? (await highlightInWorker(request))
    if (tokens) cache.set(cacheKey(request), tokens)
    return tokens
  })
  queue = result.catch(() => {})
  return result
}

/** Milliseconds. Malicious code can keep a grammar busy for hours and would block the queue. */
const highlightTimeout = 20_000
/** Milliseconds, for a download that neither finishes nor fails. */
const grammarTimeout = 120_000

let currentWorker: Worker | undefined

function highlightInWorker(request: HighlightRequest): Promise<Token[] | undefined> {
  currentWorker ??= new Worker(new URL('./highlightWorker.ts', import.meta.url), { type: 'module' })
  const worker = currentWorker
  return new Promise((resolve) => {
    let timer = setTimeout(() => terminate(), grammarTimeout)
    const terminate = (tokens?: Token[]) => {
      clearTimeout(timer)
      worker.terminate()
      currentWorker = undefined
      resolve(tokens)
    }
    worker.onerror = (event) => {
      console.error('Code is shown without colours, retrying later:', event.message)
      terminate()
    }
    worker.onmessage = ({ data }: MessageEvent<HighlightResponse>) => {
      clearTimeout(timer)
      if (data === 'started') timer = setTimeout(() => terminate([]), highlightTimeout)
      // Some browsers do not retry a failed import in the same worker.
      else if (data === 'unavailable') terminate()
      else resolve(data)
    }
    worker.postMessage(request)
  })
}
