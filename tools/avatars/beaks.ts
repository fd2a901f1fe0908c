/*
 * Draws beaks, head feathers and eye rings as SVG pieces to be laid on or behind a face. The beaks
 * are drawn around the point 0 0 at one fixed size, and at() then moves them to the middle of the
 * square and stretches them. The crest and the rings use the coordinates of the square directly.
 */
import { at, both, line, oval, shape, turned } from './shapes.ts'

/** Of songbirds and hens. */
export const shortBeak = (colour: string, dark: string, { y = 118, size = 1 } = {}) =>
  at(
    100,
    y,
    shape('M-14 0Q0 -12 14 0Q4 16 0 18Q-4 16 -14 0Z', colour) + line('M-12 2Q0 7 12 2', dark, 3),
    size,
  )

/** Ends in a hook, as eagles' and parrots' do. */
export const hookedBeak = (colour: string, dark: string, { y = 112, size = 1 } = {}) => {
  const nostrils = oval(-7, 0, 2, 3, dark) + oval(7, 0, 2, 3, dark)
  return at(100, y, shape('M-17 0Q0 -18 17 0Q18 20 0 36Q-18 20 -17 0Z', colour) + nostrils, size)
}

/** Long and thin, seen from the front and above. */
export const longBeak = (colour: string, { y = 112, length = 56, width = 8 } = {}) =>
  at(100, y, shape('M-8 0Q0 -8 8 0L2 56q-2 3 -4 0Z', colour), width / 8, length / 56)

/** Broad and flat. */
export const flatBill = (colour: string, dark: string, { y = 128, width = 32, height = 15 } = {}) => {
  const nostrils = oval(-9, -5, 2.5, 4, dark) + oval(9, -5, 2.5, 4, dark)
  const bill = oval(0, 0, 32, 15, colour) + nostrils + line('M-26 4Q0 13 26 4', dark, 3)
  // Divides by the size drawn above, so the defaults give a scale of 1. A width of 40 gives 1.25,
  // and nostrils and mouth widen with the bill.
  return at(100, y, bill, width / 32, height / 15)
}

/** High and heavy, with bands of colour. */
export const bigBeak = (
  colour: string,
  tip: string,
  band: string,
  { y = 104, length = 62, width = 25 } = {},
) => {
  const outline = 'M-25 6Q0 -22 25 6Q25 43 0 62Q-25 43 -25 6Z'
  const bands = shape('M-40 31h80v8h-80Z', band) + shape('M-40 39h80v50h-80Z', tip)
  // The bands are wider than the beak, and the clip cuts them to its outline. The id must differ
  // from `head`, which face() uses in the same SVG.
  const beak = `<clipPath id="beak"><path d="${outline}"/></clipPath><g clip-path="url(#beak)">${shape(outline, colour)}${bands}</g>`
  return at(100, y, beak, width / 25, length / 62)
}

/**
 * Feathers turn around 100 66, close to their lower ends, and so spread like a fan: with length 24
 * an upright one reaches from y 18.8 to 66.8.
 */
export const crest = (colour: string, feathers: number[] = [-24, 0, 24], length = 24) =>
  feathers.map((turn) => turned(oval(100, 56 - length * 0.55, 7, length, colour), turn, 100, 66)).join('')

/** Large rings around the eyes. */
export const eyeRings = (colour: string, { apart = 26, y = 100, size = 25 } = {}) =>
  both(oval(100 - apart, y, size, size, colour))
