import { createContext, runInContext } from 'node:vm'

/** Milliseconds. */
const patience = 500

const shared = { check: () => false }
const context = createContext(shared)

/**
 * Runs a check with rules of an App, and fails it when it takes too long: a pattern such as `(a+)+$` can take years, and
 * the service would answer nobody meanwhile.
 */
export function withinTime(check: () => boolean): boolean {
  shared.check = check
  try {
    // Only code that `node:vm` runs has a time limit, which holds for all that it calls.
    return runInContext('check()', context, { timeout: patience })
  } catch {
    return false
  }
}
