import { type ComponentProps, useEffect, useState } from 'react'
import type { Token } from '../../code/highlighter.ts'
import { knownTokens, tokensOf } from './colouredCode.ts'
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
