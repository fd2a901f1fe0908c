/** Loads a style sheet with the `@font-face` rules of a font. */
export type FontSheet = () => Promise<{ default: string }>

export interface FontEntry {
  /** The font family, which the user's settings store. */
  name: string
  /** A translation key, or the name itself. */
  displayName: string
  category: 'sans-serif' | 'serif' | 'monospace' | 'display' | 'handwriting'
  /** The tab of the font menu that lists the font. System fonts are in both. */
  language: 'system' | 'en' | 'zh'
  /** Preview text. */
  sample: string
  /** Missing for the system font, which needs no loading. */
  sheet?: FontSheet
}

const simplified = '记录每一个闪念'
const traditional = '記錄每一個閃念'

const latin = (name: string, sheet: FontSheet): FontEntry => ({
  name,
  displayName: name,
  category: 'sans-serif',
  language: 'en',
  sample: 'The quick brown fox',
  sheet,
})

const chinese = (name: string, displayName: string, sheet: FontSheet): FontEntry => ({
  name,
  displayName,
  category: 'sans-serif',
  language: 'zh',
  sample: simplified,
  sheet,
})

/** The fonts that users can choose. */
export const fontRegistry: readonly FontEntry[] = [
  {
    name: 'default',
    displayName: 'font-default',
    category: 'sans-serif',
    language: 'system',
    sample: `${simplified} · Default`,
  },
  latin('Roboto', () => import('@fontsource-variable/roboto/index.css?inline')),
  latin('Inter', () => import('@fontsource-variable/inter/index.css?inline')),
  latin('Open Sans', () => import('@fontsource-variable/open-sans/index.css?inline')),
  latin('Poppins', () => import('./poppins.css?inline')),
  latin('Montserrat', () => import('@fontsource-variable/montserrat/index.css?inline')),
  {
    ...latin('JetBrains Mono', () => import('@fontsource-variable/jetbrains-mono/index.css?inline')),
    category: 'monospace',
    sample: 'const note = "Quenzo"',
  },
  chinese(
    'Noto Sans SC',
    'font-noto-sans-sc',
    () => import('@fontsource-variable/noto-sans-sc/index.css?inline'),
  ),
  {
    ...chinese(
      'Noto Serif SC',
      'font-noto-serif-sc',
      () => import('@fontsource-variable/noto-serif-sc/index.css?inline'),
    ),
    category: 'serif',
  },
  {
    ...chinese(
      'Noto Sans TC',
      'font-noto-sans-tc',
      () => import('@fontsource-variable/noto-sans-tc/index.css?inline'),
    ),
    sample: traditional,
  },
  {
    ...chinese(
      'Noto Serif TC',
      'font-noto-serif-tc',
      () => import('@fontsource-variable/noto-serif-tc/index.css?inline'),
    ),
    category: 'serif',
    sample: traditional,
  },
]
