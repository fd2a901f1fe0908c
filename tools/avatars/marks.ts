import { at, both, line, oval, shape } from './shapes.ts'

/** A light strip from the forehead down, as horses and badgers have it. */
export const blaze = (colour: string, { width = 13, wider = 1.8, y = 50, end = 170 } = {}) =>
  shape(
    `M${100 - width} ${y}h${2 * width}Q${100 + width} 96 ${100 + width * wider} ${end}h${-2 * width * wider}Q${100 - width} 96 ${100 - width} ${y}Z`,
    colour,
  )

/** A lighter lower half of the face, rising beside the nose. */
export const lowerFace = (colour: string, { y = 118, rise = 22 } = {}) =>
  shape(`M30 ${y - rise}Q66 ${y - rise} 100 ${y}Q134 ${y - rise} 170 ${y - rise}V190H30Z`, colour)

/** Dark patches around the eyes. */
export const eyePatches = (
  colour: string,
  { apart = 27, y = 102, width = 16, height = 20, turn = 24 } = {},
) => both(oval(100 - apart, y, width, height, colour, turn))

export const mask = (colour: string, { y = 102, height = 17, width = 52 } = {}) =>
  both(oval(100 - width * 0.52, y, width * 0.56, height, colour, -12))

export const foreheadStripes = (colour: string, width = 6) =>
  line('M100 58v20M86 60l3 15M114 60l-3 15', colour, width)

export const cheekStripes = (colour: string, width = 6) =>
  both(line('M38 104l16 3M40 120l16 -1', colour, width))

export const spots = (colour: string, places: [number, number, number][]) =>
  places.map(([x, y, size]) => oval(x, y, size, size * 0.84, colour)).join('')

/** Small spots, the same on both sides. */
export const freckles = (colour: string, size = 3.4) =>
  both(
    spots(colour, [
      [58, 84, size],
      [70, 74, size],
      [84, 68, size],
      [50, 98, size],
      [52, 114, size],
      [62, 134, size],
      [92, 78, size * 0.8],
    ]),
  )

/** Hair on the forehead. */
export const tuft = (colour: string, { y = 58, size = 1 } = {}) => {
  const hair = 'M-22 8Q-20 -16 -6 -12Q-2 -26 10 -18Q24 -16 22 8Q10 18 0 10Q-12 18 -22 8Z'
  return at(100, y, shape(hair, colour), size)
}

/** Points all around the head. */
export const spikes = (colour: string, { inner = 58, outer = 78, count = 22, y = 104 } = {}) => {
  const points = Array.from({ length: count * 2 }, (_, index) => {
    const angle = (index * Math.PI) / count
    const reach = index % 2 === 0 ? outer : inner
    return `${(100 + reach * Math.cos(angle)).toFixed(1)} ${(y + reach * Math.sin(angle)).toFixed(1)}`
  })
  return shape(`M${points.join('L')}Z`, colour)
}

/** Locks of wool or a mane all around. */
export const locks = (
  colour: string,
  { reach = 56, size = 20, count = 12, y = 104, from = 0, to = 1 } = {},
) =>
  Array.from({ length: count }, (_, index) => {
    const angle =
      2 * Math.PI * (from + ((to - from) * index) / (to === 1 && from === 0 ? count : count - 1)) -
      Math.PI / 2
    return oval(
      Math.round(100 + reach * Math.cos(angle)),
      Math.round(y + reach * Math.sin(angle)),
      size,
      size,
      colour,
    )
  }).join('')
