import { scrollRest } from '../../platform/scrollRest.ts'
import type { MathPlugins } from './mathPlugins.ts'

let loading: Promise<MathPlugins> | undefined
let loaded: MathPlugins | undefined

export const mayHoldFormula = (text: string) => text.includes('$')

export const loadedMathPlugins = () => loaded

/** Loaded on demand: the parser extension and KaTeX are larger than all other code that renders notes. */
export function loadMathPlugins(): Promise<MathPlugins> {
  loading ??= load()
  return loading
}

async function load() {
  await scrollRest()
  const [{ mathPlugins }] = await Promise.all([
    import('./mathPlugins.ts'),
    import('katex/dist/katex.min.css'),
  ])
  // All notes with formulas re-render now, and the user may be scrolling again.
  await scrollRest()
  loaded = mathPlugins
  return loaded
}
