import { useEffect, useState } from 'react'
import { prefersReducedMotion } from '../../platform/prefersReducedMotion.ts'

/** In milliseconds, for each character. */
const pace = 22

/** Returns the part of a text that is typed so far, or all of it under reduced motion. */
export function useTypedText(text: string): string {
  const [typed, setTyped] = useState({ text, count: 0 })
  const count = typed.text === text ? typed.count : 0
  useEffect(() => {
    if (prefersReducedMotion() || count >= text.length) return
    const timer = window.setTimeout(() => setTyped({ text, count: count + 1 }), pace)
    return () => window.clearTimeout(timer)
  }, [text, count])
  return prefersReducedMotion() ? text : text.slice(0, count)
}
