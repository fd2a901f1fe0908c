import type { CSSProperties } from 'react'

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

/** Allows only the styles that the editor sets: others could position a note's text over the rest of the page. */
export function textStyle(looks: TextLooks): CSSProperties {
  const { color, backgroundColor, fontFamily, fontSize, fontWeight } = looks
  return {
    ...(color && { color }),
    ...(backgroundColor && { backgroundColor }),
    ...(fontFamily && { fontFamily }),
    ...(fontSize && { fontSize: textSize(fontSize) }),
    ...(fontWeight && { fontWeight }),
  }
}
