import type { Theme } from '../../ui/controls/theme/theme.ts'
import { parseHexColor, type Rgb, relativeLuminance } from '../../ui/luminance.ts'

const black = '#000000'
const lightForeground = 'hsl(210 40% 98%)'

/** WCAG AA for normal text. */
const minContrast = 4.5

const defaults = { primary: '#FFE45C', foreground: '#4A3900', lightText: '#8E7300' }

/** The accent colour in a theme, and the text colour on it. Colours that would be invisible are replaced. */
export function themePalette(colour: string | undefined, theme: Theme) {
  const isDark = theme === 'dark'
  const rgb = colour ? parseHexColor(colour) : null
  if (!colour || !rgb) return { primary: defaults.primary, foreground: defaults.foreground }
  if (isOldYellow(rgb)) return { primary: '#CA8A04', foreground: isDark ? black : lightForeground }
  const luminance = relativeLuminance(rgb)
  if (isDark && luminance < 0.12) return { primary: '#f9f9f9', foreground: black }
  if (!isDark && luminance > 0.88) return { primary: '#111111', foreground: lightForeground }
  return { primary: colour.trim().replace(/^#?/, '#'), foreground: readableForeground(colour) }
}

/** What accented words stand on: cards, which are the brightest surface of the dark theme. */
const paper: Record<Theme, Rgb> = { light: [255, 255, 255], dark: [36, 35, 32] }

/** The colour of text in the accent colour, which is darkened, or lightened in the dark theme, until people can read it. */
export function primaryTextColour(colour: string | undefined, theme: Theme): string {
  const { primary } = themePalette(colour, theme)
  const rgb = parseHexColor(primary)
  if (!rgb || !colour || !parseHexColor(colour)) return theme === 'dark' ? primary : defaults.lightText
  const isReadable = (shade: Rgb) => contrastRatio(shade, paper[theme]) >= minContrast
  if (isReadable(rgb)) return primary
  for (let percent = 5; percent <= 80; percent += 1) {
    const shade = mix(rgb, theme === 'dark' ? 255 : 0, percent)
    if (isReadable(shade)) return toHex(shade)
  }
  return black
}

/** The text colour for a background colour. */
export function readableForeground(colour: string): string {
  const rgb = parseHexColor(colour)
  return rgb && relativeLuminance(rgb) <= 0.5 ? lightForeground : black
}

/** An accent that older clients offered: close to the default one, but less readable. */
const isOldYellow = ([red, green, blue]: Rgb) => red === 255 && green === 204 && blue === 0

const toHex = (rgb: Rgb) =>
  `#${rgb.map((channel) => Math.round(channel).toString(16).padStart(2, '0').toUpperCase()).join('')}`

/** Moves a colour towards black, 0, or white, 255. */
function mix([red, green, blue]: Rgb, end: number, percent: number): Rgb {
  const move = (channel: number) => channel + ((end - channel) * percent) / 100
  return [move(red), move(green), move(blue)]
}

/** WCAG contrast ratio, from 1 to 21. */
export function contrastRatio(one: Rgb, other: Rgb): number {
  const luminances = [relativeLuminance(one), relativeLuminance(other)]
  return (Math.max(...luminances) + 0.05) / (Math.min(...luminances) + 0.05)
}
