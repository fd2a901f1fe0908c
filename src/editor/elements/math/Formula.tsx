import { useEffect, useLayoutEffect, useRef, useState } from 'react'

/** Typesets an expression. Until that is possible, it shows the expression itself. */
export function Formula({ expression }: { expression: string }) {
  const target = useRef<HTMLSpanElement>(null)
  const typeset = useTypeset()
  useLayoutEffect(() => {
    if (target.current && typeset) typeset(expression, target.current)
  }, [expression, typeset])
  // React must not own the text: the typesetter replaces it.
  return typeset ? <span key="formula" ref={target} /> : <code key="source">{expression}</code>
}

const options = {
  displayMode: true,
  errorColor: '#cc0000',
  fleqn: false,
  leqno: false,
  output: 'htmlAndMathml',
  strict: 'warn',
  throwOnError: false,
  trust: false,
} as const

type Typeset = (expression: string, target: HTMLElement) => void

let typeset: Typeset | undefined

/** The typesetter is larger than the rest of the editor: it loads with the first formula. */
async function loadTypesetter() {
  const [{ default: katex }, { boundedMacros }] = await Promise.all([
    import('katex'),
    import('../../../markdown/math/boundedMacros.ts'),
    import('katex/dist/katex.min.css'),
  ])
  typeset = (expression, target) =>
    katex.render(expression, target, { ...options, macros: boundedMacros(expression) })
}

/** Nothing until the typesetter is there. */
function useTypeset(): Typeset | undefined {
  const [loaded, setLoaded] = useState(() => typeset)
  useEffect(() => {
    if (loaded) return
    let isShown = true
    loadTypesetter().then(
      () => isShown && setLoaded(() => typeset),
      (error) => console.error('The formulas stay as they were typed:', error),
    )
    return () => {
      isShown = false
    }
  }, [loaded])
  return loaded
}
