// What sea animals, birds and insects have beside the face.
import { at, both, line, oval, shape } from './shapes.ts'

/**
 * The negative turn lowers the outer end of the left fin, by about 11 with the defaults; the inner
 * end lies at x 55, where a head of usual width covers it.
 */
export const sideFins = (colour: string, { y = 122, length = 24, width = 13, turn = -28, apart = 66 } = {}) =>
  both(oval(100 - apart, y, length, width, colour, turn))

/**
 * Only the height is stretched, from y 62 on. At 34 the tip is at y 31, at 40 near 25.5, and the
 * foot stays below y 62 to be hidden by the head.
 */
export const topFin = (colour: string, height = 34) =>
  at(100, 62, shape('M-24 10Q-10 -34 22 -31Q10 -10 24 10Z', colour), 1, height / 34)

export const spout = (colour: string) => line('M100 54V38M100 38Q98 22 82 24M100 38Q102 22 118 24', colour, 6)

export const feelers = (colour: string, { y = 62, height = 34, spread = 24, tip = 5 } = {}) =>
  both(
    line(`M88 ${y}Q86 ${y - height * 0.8} ${88 - spread} ${y - height}`, colour, 4) +
      oval(88 - spread, y - height, tip, tip, colour),
  )

/**
 * The halves leave a gap of 8 between x 96 and 104, which the head has to cover.
 */
export const wings = (upper: string, lower: string, dots: string) =>
  both(
    shape('M96 104Q70 40 34 36Q8 40 16 82Q24 112 96 112Z', upper) +
      shape('M96 112Q40 112 32 138Q30 170 62 168Q90 160 98 124Z', lower) +
      oval(38, 66, 9, 9, dots) +
      oval(56, 144, 7, 7, dots),
  )

export const claws = (colour: string) =>
  both(
    line('M52 112Q34 104 34 84', colour, 10) +
      shape('M34 88Q10 82 14 56Q20 38 34 42L31 62L45 46Q58 62 48 78Q42 88 34 88Z', colour),
  )

/** Arms that hang and curl, as an octopus has them. */
export const arms = (colour: string) =>
  both(line('M88 140Q86 170 72 178M74 138Q62 166 44 166M62 126Q46 146 28 140', colour, 15))

export const threads = (colour: string) =>
  both(line('M90 122Q82 144 92 160T88 186M70 120Q60 140 70 156T64 178M52 114Q44 130 52 144', colour, 6))
