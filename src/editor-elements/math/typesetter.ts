import { useEffect, useState } from 'react'

const options = {
  displayMode: true,
  errorColor: '#cc0000',
  fleqn: false,
  leqno: false,
  macros: { '\\f': '#1f(#2)' },
  output: 'htmlAndMathml',
  strict: 'warn',
  throwOnError: false,
  trust: false,
} as const

type Typeset = (expression: string, target: HTMLElement) => void

let typeset: Typeset | undefined

/** The typesetter is larger than the rest of the editor: it loads with the first formula. */
async function loadTypesetter() {
  const [{ default: katex }] = await Promise.all([import('katex'), import('katex/dist/katex.min.css')])
  // Macros are copied, since a formula may define its own, which would reach into all later ones.
  typeset = (expression, target) =>
    katex.render(expression, target, { ...options, macros: { ...options.macros } })
}

/** Nothing until the typesetter is there. */
export function useTypeset(): Typeset | undefined {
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
