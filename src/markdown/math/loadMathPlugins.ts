import type { Extension } from 'micromark-util-types'
import { scrollRest } from '../../platform/scrollRest.ts'

/** What finds the formulas of a note, and what typesets them. */
export interface MathPlugins {
  syntax: Extension
  /** Answers HTML: the formula, or its source where it has a fault. */
  typeset: (formula: string, isOnOwnLine: boolean) => string
}

let loading: Promise<MathPlugins> | undefined
let loaded: MathPlugins | undefined

export const mayHoldFormula = (text: string) => text.includes('$')

export const loadedMathPlugins = () => loaded

async function load() {
  await scrollRest()
  const [{ mathPlugins }] = await Promise.all([
    import('./mathPlugins.ts'),
    import('katex/dist/katex.min.css'),
  ])
  // All notes with formulas are drawn anew now, and people may have gone on meanwhile.
  await scrollRest()
  loaded = mathPlugins
  return loaded
}

/** Both are larger than all that shows other notes: they load with the first text that may hold a formula. */
export function loadMathPlugins(): Promise<MathPlugins> {
  loading ??= load()
  return loading
}
