import { useLayoutEffect, useRef } from 'react'
import { useTypeset } from './typesetter.ts'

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
