import { createContext, runInContext } from 'node:vm'

/** Milliseconds. */
const patience = 500

const shared = { check: () => false }
const context = createContext(shared)

export interface TimedCheck {
  passes: boolean
  milliseconds: number
}

/**
 * Runs a check with rules of an App, and fails it when it takes too long: a pattern such as `(a+)+$` can take years, and
 * the service would answer nobody meanwhile. Such a check has taken endless milliseconds.
 */
export function withinTime(check: () => boolean): TimedCheck {
  let milliseconds = Infinity
  shared.check = () => {
    const begun = performance.now()
    try {
      return check()
    } finally {
      // Not reached by a check that takes too long.
      milliseconds = performance.now() - begun
    }
  }
  try {
    // Only code that `node:vm` runs has a time limit, which holds for all that it calls.
    const passes: boolean = runInContext('check()', context, { timeout: patience })
    return { passes, milliseconds }
  } catch {
    return { passes: false, milliseconds }
  }
}
