const firstCjkCharacter = 0x2e80

const sheets = {
  sc: () => import('@fontsource-variable/noto-sans-sc/index.css?inline'),
  tc: () => import('@fontsource-variable/noto-sans-tc/index.css?inline'),
}

/** Leaves the font its Chinese characters alone: Latin text keeps the interface's own font. */
export function chineseFaces(css: string, family: string): string {
  return css
    .replace(/font-family:[^;]+/g, `font-family: "${family}"`)
    .replace(/unicode-range:([^;}]+)/g, (_, ranges: string) => {
      const kept = ranges
        .split(',')
        .filter((range) => Number.parseInt(range.trim().slice(2), 16) >= firstCjkCharacter)
      return `unicode-range: ${kept.join(',') || 'U+10FFFF'}`
    })
}

const installed = new Set<string>()

/** Tells the browser where the font's many parts lie; each is fetched when a text needs it. */
export async function installFontFaces(script: keyof typeof sheets, family: string) {
  if (installed.has(script)) return
  const { default: css } = await sheets[script]()
  const style = document.createElement('style')
  style.textContent = chineseFaces(css, family)
  document.head.append(style)
  installed.add(script)
}
