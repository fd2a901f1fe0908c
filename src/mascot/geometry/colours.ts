import { lerp } from './numbers.ts'

const hex = (channel: number) => Math.round(channel).toString(16).padStart(2, '0')

/** Hues are degrees and may lie outside one turn. */
export function hslToHex(hue: number, saturation = 0.55, lightness = 0.62): string {
  const sector = (((hue % 360) + 360) % 360) / 60
  const chroma = (1 - Math.abs(2 * lightness - 1)) * saturation
  const second = chroma * (1 - Math.abs((sector % 2) - 1))
  const channels = [
    [chroma, second, 0],
    [second, chroma, 0],
    [0, chroma, second],
    [0, second, chroma],
    [second, 0, chroma],
    [chroma, 0, second],
  ][Math.floor(sector)]
  return `#${channels?.map((channel) => hex((channel + lightness - chroma / 2) * 255)).join('')}`
}

/** Both colours are written like "#f5d64a". */
export function mixHex(from: string, to: string, t: number): string {
  const channel = (colour: string, start: number) => Number.parseInt(colour.slice(start, start + 2), 16)
  return `#${[1, 3, 5].map((start) => hex(lerp(channel(from, start), channel(to, start), t))).join('')}`
}
