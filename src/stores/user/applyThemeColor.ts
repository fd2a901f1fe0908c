import { primaryTextColour, themePalette } from './themePalette.ts'

const sheet = document.createElement('style')

/** Shows people's accent colour, or without one the client's own, in both themes: it holds when they switch. */
export function applyThemeColor(colour?: string) {
  const rules = (['dark', 'light'] as const).map((theme) => {
    const { primary, foreground } = themePalette(colour, theme)
    const text = primaryTextColour(colour, theme)
    return `:root.${theme} {
      --primary: ${primary};
      --primary-foreground: ${foreground};
      --primary-text: ${text};
      --focus: ${text};
    }`
  })
  sheet.textContent = rules.join('\n')
  document.head.append(sheet)
}
