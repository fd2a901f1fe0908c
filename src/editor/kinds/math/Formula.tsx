import './equation.css'
import { useEffect, useMemo, useState } from 'react'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import { formulaOptions } from './formulaOptions.ts'

/** Typesets an expression. Until the typesetter is loaded, or if it refuses, the source is shown. */
export function Formula({ expression }: { expression: string }) {
  const typeset = useTypeset()
  const html = useMemo(() => typeset?.(expression), [expression, typeset])
  if (!html) return <code>{expression}</code>
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the typesetter escapes what it is given
  return <span dangerouslySetInnerHTML={{ __html: html }} />
}

/** The placeholder of a formula without an expression. */
export const EmptyFormula = ({ text }: { text: string }) => (
  <>
    <IconlyFlatIcon name="equation" width="1.1em" /> {text}
  </>
)

/** Returns HTML, or an empty text. */
type Typeset = (expression: string) => string

let typeset: Typeset | undefined

/** Loaded with the first formula, since the typesetter is larger than the rest of the editor. */
async function loadTypesetter() {
  const [{ typesetSafely }] = await Promise.all([
    import('../../../markdown/math/typesetSafely.ts'),
    import('katex/dist/katex.min.css'),
  ])
  typeset = (expression) => typesetSafely(expression, formulaOptions)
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
