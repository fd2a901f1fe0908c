import type { Theme } from '../../ui/controls/theme/themeChoice.ts'
import { contrastRatio, parseHexColor, type Rgb, relativeLuminance } from './hexColor.ts'

const white: Rgb = [255, 255, 255]
const black = '#000000'
const lightForeground = 'hsl(210 40% 98%)'

/** Text in the accent colour must be as readable on white as any other text. */
const leastContrast = 4.5

const defaults = { primary: '#FFE45C', foreground: '#4A3900', lightText: '#8E7300' }

/** The colour of text on a surface of the given colour. */
export function readableForeground(colour: string): string {
  const rgb = parseHexColor(colour)
  return rgb && relativeLuminance(rgb) <= 0.5 ? lightForeground : black
}

/** Looks like the default accent and is harder to read on: an older client offered it. */
const isSpecialYellow = ([red, green, blue]: Rgb) => red === 255 && green === 204 && blue === 0

/** The accent colour of a theme, and that of text on it. What would vanish in the theme is replaced. */
export function themePalette(colour: string | undefined, theme: Theme) {
  const isDark = theme === 'dark'
  const rgb = colour ? parseHexColor(colour) : null
  if (!colour || !rgb) return { primary: defaults.primary, foreground: defaults.foreground }
  if (isSpecialYellow(rgb)) return { primary: '#CA8A04', foreground: isDark ? black : lightForeground }
  const luminance = relativeLuminance(rgb)
  if (isDark && luminance < 0.12) return { primary: '#f9f9f9', foreground: black }
  if (!isDark && luminance > 0.88) return { primary: '#111111', foreground: lightForeground }
  return { primary: colour.trim().replace(/^#?/, '#'), foreground: readableForeground(colour) }
}

const hexText = (rgb: Rgb) =>
  `#${rgb.map((channel) => Math.round(channel).toString(16).padStart(2, '0').toUpperCase()).join('')}`

const darker = ([red, green, blue]: Rgb, percent: number): Rgb => {
  const left = 1 - percent / 100
  return [red * left, green * left, blue * left]
}

/** The colour of text in the accent colour. On white, bright accents are darkened until people can read them. */
export function primaryTextColour(colour: string | undefined, theme: Theme): string {
  const { primary } = themePalette(colour, theme)
  if (theme === 'dark') return primary
  const rgb = parseHexColor(primary)
  if (!rgb || !colour || !parseHexColor(colour)) return defaults.lightText
  if (contrastRatio(rgb, white) >= leastContrast) return primary
  for (let percent = 5; percent <= 80; percent += 1) {
    const shade = darker(rgb, percent)
    if (contrastRatio(shade, white) >= leastContrast) return hexText(shade)
  }
  return black
}
