import type { CSSProperties } from 'react'
import { parseHexColor, type Rgb, relativeLuminance } from './luminance.ts'

type TextLooks = Partial<
  Record<'color' | 'backgroundColor' | 'fontFamily' | 'fontSize' | 'fontWeight', string>
>

/** Larger text would overlap what is around the note. */
const maxFontSize = '6rem'
const fontKeyword = /^(?:xx?-small|small|medium|large|x{1,3}-large)$/

/** Relative keywords such as "larger" are dropped: nested, they grow without limit. */
function textSize(size: string): string | undefined {
  if (fontKeyword.test(size)) return size
  return /\d/.test(size) ? `min(${size}, ${maxFontSize})` : undefined
}

/** Six digits, or what browsers make of them. Null also for colours that let the page shine through. */
function parseOpaque(color: string): Rgb | null {
  const [, red, green, blue] = /^rgb\((\d+), ?(\d+), ?(\d+)\)$/.exec(color) ?? []
  return blue ? [Number(red), Number(green), Number(blue)] : parseHexColor(color)
}

/** From this luminance on, black has more contrast than white. */
const bright = 0.18

/**
 * The theme whose text can be read on a background colour. None if the page shines through. The editor has null where the next
 * letter will be without a mark that the text before it has.
 */
function themeOn(backgroundColor?: string | null): 'dark' | 'light' | undefined {
  const background = parseOpaque(backgroundColor ?? '')
  return background ? (relativeLuminance(background) < bright ? 'dark' : 'light') : undefined
}

type ColorStyle = CSSProperties & Partial<Record<'--text-color', string>>

/** The theme's text could be as bright as a background colour. On one, text keeps a colour of its own, or gets a readable one. */
function textColor({ color, backgroundColor }: TextLooks): ColorStyle {
  if (color) return { color, '--text-color': color }
  const theme = themeOn(backgroundColor)
  return theme ? { color: `var(--text-color, ${theme === 'dark' ? 'white' : 'black'})` } : {}
}

/** Allows only the styles that the editor sets: others could position a note's text over the rest of the page. */
export function textStyle(looks: TextLooks): CSSProperties {
  const { backgroundColor, fontFamily, fontSize, fontWeight } = looks
  return {
    ...textColor(looks),
    ...(backgroundColor && { backgroundColor }),
    ...(fontFamily && { fontFamily }),
    ...(fontSize && { fontSize: textSize(fontSize) }),
    ...(fontWeight && { fontWeight }),
  }
}

/** Of a callout. Quotes, code and tables in it have colours of the theme, so it takes the one that suits its background. */
export function calloutLooks(backgroundColor?: string) {
  return {
    className: ['callout', themeOn(backgroundColor)].filter(Boolean).join(' '),
    style: textStyle({ backgroundColor }),
  }
}
