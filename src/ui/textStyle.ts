import type { CSSProperties } from 'react'

type TextLooks = Partial<
  Record<'color' | 'backgroundColor' | 'fontFamily' | 'fontSize' | 'fontWeight', string>
>

/** Larger letters would cover what stands around the note. */
const largestFont = '6rem'
const fontKeyword = /^(?:xx?-small|small|medium|large|x{1,3}-large)$/

/** Sizes that only name the next larger one are left out: one in another, they grow without an end. */
function textSize(size: string): string | undefined {
  if (fontKeyword.test(size)) return size
  return /\d/.test(size) ? `min(${size}, ${largestFont})` : undefined
}

/** The looks that the editor gives to text. Any other style could lay the note over the rest of the page. */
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
