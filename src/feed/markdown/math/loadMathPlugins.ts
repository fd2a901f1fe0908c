import type { Extension } from 'micromark-util-types'

/** What finds the formulas of a note, and what typesets them. */
export interface MathPlugins {
  syntax: Extension
  /** Answers HTML: the formula, or its source where it has a fault. */
  typeset: (formula: string, isOnOwnLine: boolean) => string
}

let loading: Promise<MathPlugins> | undefined
let loaded: MathPlugins | undefined

export const loadedMathPlugins = () => loaded

/** Both are larger than all that shows other notes: they load with the first text that may hold a formula. */
export function loadMathPlugins(): Promise<MathPlugins> {
  loading ??= Promise.all([
    import('micromark-extension-math'),
    import('./typesetFormula.ts'),
    import('katex/dist/katex.min.css'),
  ]).then(([{ math }, { typesetFormula }]) => {
    loaded = { syntax: math(), typeset: typesetFormula }
    return loaded
  })
  return loading
}
