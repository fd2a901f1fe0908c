/*
 * Draws noses, mouths, teeth and whiskers for the `front` of a face. Pieces made around 0 0 are
 * put in place by at(), while whiskers and grin are given in the coordinates of the square.
 */
import { at, both, ink, line, oval, shape } from './shapes.ts'

const noses = {
  /** Broad above, as cats have it. */
  small: (colour: string) => shape('M-9 -4Q0 -8 9 -4Q8 4 0 6Q-8 4 -9 -4Z', colour),
  big: (colour: string) => oval(0, 0, 13, 9, colour) + oval(-4, -4, 4, 2, '#ffffff55'),
}

interface Muzzle {
  y?: number
  width?: number
  height?: number
  nose?: keyof typeof noses
  noseColour?: string
  mouth?: string
}

/** The lighter part around nose and mouth. */
export const muzzle = (
  fur: string,
  { y = 129, width = 27, height = 20, nose = 'small', noseColour = ink, mouth = ink }: Muzzle = {},
) => {
  // Nose and smile hang on this one point, so they move together: 129 - 20 * 0.42 = 120.6 with the
  // defaults. Only the smile is widened along with the muzzle; the nose keeps its size.
  const noseAt = y - height * 0.42
  const smile = line('M0 6v5M-11 12Q-5.5 20 0 11Q5.5 20 11 12', mouth, 3.5)
  return (
    oval(100, y, width, height, fur) +
    at(100, noseAt, noses[nose](noseColour)) +
    at(100, noseAt, smile, width / 27, 1)
  )
}

/** A long face that ends in two nostrils. */
export const longMuzzle = (
  fur: string,
  { y = 138, width = 32, height = 26, nostrils = ink, mouth = ink } = {},
) =>
  oval(100, y, width, height, fur) +
  both(oval(100 - width * 0.38, y - height * 0.2, 4, 5.5, nostrils, 12)) +
  at(100, y, line('M-11.5 10.5Q0 19 11.5 10.5', mouth, 3.5), width / 32, height / 26)

export const pigSnout = (colour: string, dark: string, y = 126) =>
  at(100, y, oval(0, 0, 24, 18, colour) + oval(-9, 0, 4, 6.5, dark) + oval(9, 0, 4, 6.5, dark)) +
  at(100, y, line('M-10 24Q0 31 10 24', dark, 3.5))

export const whiskers = (colour: string) => both(line('M62 126L38 121M62 133L39 135', colour, 2.5))

/** Two front teeth. */
export const teeth = (y: number) =>
  at(100, y, shape('M-8 0h16v11q0 3 -3 3h-10q-3 0 -3 -3Z', '#ffffff') + line('M0 1v12', '#d8d2c8', 2))

/**
 * A length of 22 leaves the drawing unstretched, though its tip lies 26 below `y`. The walrus's 36
 * stretches it by 1.64, so tusks from y 138 end near 180.5.
 */
export const tusks = (y: number, length: number) =>
  both(at(82, y, shape('M0 0q2 22 -4 26q-10 -6 -8 -24Z', '#fffaf0'), 1, length / 22))

/** A mouth without anything around it. */
export const grin = (y = 132, width = 14, colour: string = ink) =>
  line(`M${100 - width} ${y}Q100 ${y + width * 0.9} ${100 + width} ${y}`, colour, 4)
