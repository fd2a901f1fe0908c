/*
 * Loads KaTeX on demand and gives components a function that typesets an expression into an
 * element. That function is kept at module level, so a component mounted after loading has it from
 * its first render.
 */
import { useEffect, useState } from 'react'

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
export function useTypeset(): Typeset | undefined {
  // typeset is itself a function. Passed bare to useState or its setter, React would call it and
  // keep the result, hence the wrapping arrows.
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
