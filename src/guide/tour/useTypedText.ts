import { useEffect, useState } from 'react'
import { prefersReducedMotion } from '../../platform/prefersReducedMotion.ts'

/** In milliseconds, for each character. */
const pace = 22

/** The part of a text that has been typed so far. Under reduced motion, all of it. */
export function useTypedText(text: string): string {
  const [typed, setTyped] = useState({ text, count: 0 })
  const count = typed.text === text ? typed.count : 0
  useEffect(() => {
    if (prefersReducedMotion()) return
    const timer = window.setInterval(
      () => setTyped((last) => ({ text, count: last.text === text ? last.count + 1 : 1 })),
      pace,
    )
    const end = window.setTimeout(() => window.clearInterval(timer), pace * (text.length + 2))
    return () => {
      window.clearInterval(timer)
      window.clearTimeout(end)
    }
  }, [text])
  return prefersReducedMotion() ? text : text.slice(0, count)
}
