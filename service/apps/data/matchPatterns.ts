import { createContext, runInContext } from 'node:vm'

/** Milliseconds. */
const patience = 200

interface PatternCheck {
  pattern: string
  text: string
}

/**
 * Tests texts against patterns of Apps, all within one time limit: a pattern such as `(a+)+$` can take years, and the
 * service would answer nobody meanwhile.
 */
export function matchPatterns(checks: readonly PatternCheck[]): boolean {
  if (checks.length === 0) return true
  const context = createContext({ checks: JSON.stringify(checks) })
  const code = "JSON.parse(checks).every(({ pattern, text }) => new RegExp(pattern, 'u').test(text))"
  try {
    return runInContext(code, context, { timeout: patience })
  } catch {
    return false
  }
}
