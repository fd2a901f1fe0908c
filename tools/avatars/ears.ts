import { at, both, line, oval, shape } from './shapes.ts'

export const roundEars = (fur: string, inside: string, { size = 20, apart = 44, y = 66 } = {}) =>
  both(oval(100 - apart, y, size, size, fur) + oval(100 - apart, y + 2, size * 0.58, size * 0.58, inside))

/** As cats and foxes have them. */
export const pointedEars = (fur: string, inside: string, { height = 50, apart = 40, width = 26 } = {}) => {
  const ear =
    shape('M-26 18Q-24 -36 -14 -50Q-8 -54 26 -10Z', fur) +
    shape('M-16 12Q-16 -26 -11 -36Q-6 -37 13 -4Z', inside)
  return both(at(100 - apart, 78, ear, width / 26, height / 50))
}

/** Stand up, as rabbits' do. */
export const longEars = (
  fur: string,
  inside: string,
  { length = 36, width = 13, turn = -9, apart = 22, y = 44 } = {},
) =>
  both(
    oval(100 - apart, y, width, length, fur, turn) +
      oval(100 - apart, y + 3, width * 0.52, length * 0.76, inside, turn),
  )

/** Hang beside the face. */
export const floppyEars = (fur: string, { length = 36, width = 17, turn = 14, y = 104, apart = 56 } = {}) =>
  both(oval(100 - apart, y, width, length, fur, turn))

/** Stand off to the sides, like leaves. */
export const sideEars = (
  fur: string,
  inside: string,
  { length = 24, width = 12, turn = 18, y = 82, apart = 62 } = {},
) =>
  both(
    oval(100 - apart, y, length, width, fur, turn) +
      oval(100 - apart - 1, y + 1, length * 0.62, width * 0.52, inside, turn),
  )

/** The tufts at the tips of lynx ears. */
export const earTufts = (colour: string, { apart = 57, y = 28 } = {}) =>
  both(line(`M${100 - apart} ${y + 6}l-5 -16`, colour, 6))
