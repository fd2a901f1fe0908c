import { both, ink, oval, shape } from './shapes.ts'

export interface Head {
  /** Half of the width, and half of the height. */
  width?: number
  height?: number
  y?: number
  /** From 0, pointed, to 1, square. */
  chin?: number
  brow?: number
}

/** The outline of a head, widest a little below its middle. */
export function headPath({ width = 58, height = 52, y = 108, chin = 0.62, brow = 0.68 }: Head = {}): string {
  const side = (sign: number) => (share: number) => 100 + sign * share * width
  const right = side(1)
  const left = side(-1)
  const [top, bottom, widest] = [y - height, y + height, y + 0.12 * height]
  return [
    `M100 ${top}`,
    `C${right(brow)} ${top} ${right(1)} ${y - 0.5 * height} ${right(1)} ${widest}`,
    `C${right(1)} ${y + 0.66 * height} ${right(chin)} ${bottom} 100 ${bottom}`,
    `C${left(chin)} ${bottom} ${left(1)} ${y + 0.66 * height} ${left(1)} ${widest}`,
    `C${left(1)} ${y - 0.5 * height} ${left(brow)} ${top} 100 ${top}Z`,
  ].join('')
}

interface Eyes {
  /** Distance from the middle. */
  apart?: number
  y?: number
  size?: number
  colour?: string
  /** Around the eyes: dark ones would vanish in dark fur. */
  white?: string
}

/** Everybody's eyes: they make the animals one family. */
export const eyes = ({ apart = 25, y = 102, size = 8, colour = ink, white }: Eyes = {}) =>
  (white ? both(oval(100 - apart, y, size * 1.3, size * 1.4, white)) : '') +
  both(oval(100 - apart, y, size * 0.88, size, colour)) +
  [100 - apart, 100 + apart]
    .map((x) => oval(x + size * 0.25, y - size * 0.38, size * 0.3, size * 0.3, '#ffffff'))
    .join('')

interface Face {
  background: string
  fur: string
  head?: Head
  /** Ears, horns, manes. */
  behind?: string
  /** What colours the head, and ends with it. */
  marks?: string
  /** Muzzle, beak, whiskers. */
  front?: string
  eyes?: Eyes | string
  blush?: boolean
}

const cheeks = both(oval(62, 124, 9, 6, '#ff7a6b'))

export function face({
  background,
  fur,
  head,
  behind = '',
  marks = '',
  front = '',
  eyes: look,
  blush = true,
}: Face) {
  const outline = headPath(head)
  const drawn = typeof look === 'string' ? look : eyes(look)
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="7 8 186 186">
<rect width="200" height="200" fill="${background}"/>${behind}${shape(outline, fur)}
<clipPath id="head"><path d="${outline}"/></clipPath><g clip-path="url(#head)">${marks}${
    blush ? `<g opacity=".3">${cheeks}</g>` : ''
  }</g>${front}${drawn}</svg>`
}
