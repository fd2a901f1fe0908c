const firstCjkCharacter = 0x2e80

/** “ ” and …, which are as wide as a character in Chinese. With ’ among them, "don’t" would fall apart. */
const chineseMarks = [0x201c, 0x2026]

const sheets = {
  sc: () => import('@fontsource-variable/noto-sans-sc/index.css?inline'),
  tc: () => import('@fontsource-variable/noto-sans-tc/index.css?inline'),
}

/** Restricts the font to Chinese characters and marks, so that Latin text keeps the interface font. */
export function chineseFaces(css: string, family: string): string {
  return css
    .replace(/font-family:[^;]+/g, `font-family: "${family}"`)
    .replace(/unicode-range:([^;}]+)/g, (_, ranges: string) => {
      const cjkRanges = ranges
        .split(',')
        .map((range) => range.trim())
        .filter((range) => {
          const first = Number.parseInt(range.slice(2), 16)
          return chineseMarks.includes(first) || first >= firstCjkCharacter
        })
      return `unicode-range: ${cjkRanges.join(',') || 'U+10FFFF'}`
    })
}

const installed = new Set<string>()

/** Adds the font's `@font-face` rules. The browser fetches each subset when a text needs it. */
export async function installFontFaces(script: keyof typeof sheets, family: string) {
  if (installed.has(script)) return
  const { default: css } = await sheets[script]()
  const style = document.createElement('style')
  style.textContent = chineseFaces(css, family)
  document.head.append(style)
  installed.add(script)
}
