import { type ComponentProps, useEffect, useMemo, useState } from 'react'
import { highlight, loadGrammar, needsGrammar } from '../../../editor-elements/code/highlighter.ts'
import { languageOf } from './languageOf.ts'

interface HighlightedCodeProps extends ComponentProps<'div'> {
  source: string
}

const lineEnd = { text: '\n', className: '' }

export function HighlightedCode({ className, source, ...rest }: HighlightedCodeProps) {
  const language = languageOf(className) ?? 'plaintext'
  const [loads, setLoads] = useState(0)
  useEffect(() => {
    if (!needsGrammar(language)) return
    let isShown = true
    loadGrammar().then(
      () => isShown && setLoads(loads + 1),
      (error) => console.error('Code stays without colours:', error),
    )
    return () => {
      isShown = false
    }
  }, [language, loads])

  // biome-ignore lint/correctness/useExhaustiveDependencies: each load brings grammars
  const tokens = useMemo(
    () => highlight(source, language).flatMap((line, index) => (index > 0 ? [lineEnd, ...line] : line)),
    [source, language, loads],
  )
  return (
    <div className="code-text" {...rest}>
      <code>
        {tokens.length === 0
          ? source
          : tokens.map((token, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a token is its place
              <span key={index} className={token.className || undefined}>
                {token.text}
              </span>
            ))}
      </code>
    </div>
  )
}
