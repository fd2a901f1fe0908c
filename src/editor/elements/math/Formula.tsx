import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'

/** Typesets an expression, which is shown as source until the typesetter is loaded. */
export function Formula({ expression }: { expression: string }) {
  const target = useRef<HTMLSpanElement>(null)
  const typeset = useTypeset()
  useLayoutEffect(() => {
    if (target.current && typeset) typeset(expression, target.current)
  }, [expression, typeset])
  // The typesetter fills the element, so React must not render children into it.
  return typeset ? <span key="formula" ref={target} /> : <code key="source">{expression}</code>
}

/** The placeholder of a formula without an expression. */
export const EmptyFormula = ({ text }: { text: string }) => (
  <>
    <IconlyFlatIcon name="equation" width="1.1em" /> {text}
  </>
)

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

/** Loaded with the first formula, since the typesetter is larger than the rest of the editor. */
async function loadTypesetter() {
  const [{ default: katex }, { boundedMacros }] = await Promise.all([
    import('katex'),
    import('../../../markdown/math/boundedMacros.ts'),
    import('katex/dist/katex.min.css'),
  ])
  typeset = (expression, target) =>
    katex.render(expression, target, { ...options, macros: boundedMacros(expression) })
}

/** Undefined until the typesetter is loaded. */
function useTypeset(): Typeset | undefined {
  const [loaded, setLoaded] = useState(() => typeset)
  useEffect(() => {
    if (loaded) return
    let isMounted = true
    loadTypesetter().then(
      () => isMounted && setLoaded(() => typeset),
      (error) => console.error('The formulas stay as they were typed:', error),
    )
    return () => {
      isMounted = false
    }
  }, [loaded])
  return loaded
}
