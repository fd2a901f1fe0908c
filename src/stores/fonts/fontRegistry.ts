/** The style sheet with a font's `@font-face` rules: its address, or its text if the font is bundled. */
export type FontSheet = { address: string } | { text: () => Promise<string> }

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

interface FontHosts {
  /** Host with one style sheet per family. */
  cdn?: string
  /** Host that generates a style sheet for the requested families and weights. */
  service?: string
}

const pangram = 'The quick brown fox'
const simplified = '记录每一个闪念'
const traditional = '記錄每一個閃念'

const robotoSheet = async () => {
  const { default: sheet } = await import('@fontsource-variable/roboto/index.css?inline')
  return sheet.replaceAll('Roboto Variable', 'Roboto')
}

const sheetAt = (host: string | undefined, path: string): FontSheet | undefined =>
  host ? { address: `${host.replace(/\/+$/, '')}/${path}` } : undefined

/** The fonts that users can choose, without those whose host is not configured. */
export function fontsOf({ cdn, service }: FontHosts): FontEntry[] {
  const latin = { category: 'sans-serif', language: 'en', sample: pangram } as const
  const chinese = { category: 'sans-serif', language: 'zh', sample: simplified } as const
  const ofCdn = (name: string, file: string) => ({
    ...latin,
    name,
    displayName: name,
    sheet: sheetAt(cdn, `css/${file}`),
  })
  const ofService = (name: string, displayName: string) => ({
    ...chinese,
    name,
    displayName,
    sheet: sheetAt(service, `css2?family=${name.replaceAll(' ', '+')}:wght@400;500;600;700&display=swap`),
  })
  const fonts: FontEntry[] = [
    {
      ...chinese,
      name: 'default',
      displayName: 'font-default',
      language: 'system',
      sample: `${simplified} · Default`,
    },
    { ...latin, name: 'Roboto', displayName: 'Roboto', sheet: { text: robotoSheet } },
    ofCdn('Inter', 'inter'),
    ofCdn('Open Sans', 'open-sans'),
    ofCdn('Poppins', 'poppins'),
    ofCdn('Montserrat', 'montserrat'),
    {
      ...ofCdn('JetBrains Mono', 'jetbrains-mono-2'),
      category: 'monospace',
      sample: 'const note = "Quenzo"',
    },
    ofService('Noto Sans SC', 'font-noto-sans-sc'),
    { ...ofService('Noto Serif SC', 'font-noto-serif-sc'), category: 'serif' },
    { ...ofService('Noto Sans TC', 'font-noto-sans-tc'), sample: traditional },
    { ...ofService('Noto Serif TC', 'font-noto-serif-tc'), category: 'serif', sample: traditional },
  ]
  return fonts.filter(({ language, sheet }) => language === 'system' || sheet)
}

export const fontRegistry = fontsOf({
  cdn: import.meta.env.VITE_FONT_CDN,
  service: import.meta.env.VITE_FONT_SERVICE,
})
