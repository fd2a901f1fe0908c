/*
 * Supplies the small pieces that the banner, habitats, landmarks and map are built from, each as a
 * string of SVG. Most measures are shares of a height or width, so a piece roughly keeps its shape
 * at another size, while rims and some narrow details stay fixed. Within a piece, later parts
 * cover earlier ones.
 */
import { fade } from '../figure/colours.ts'
import { ball, dot, line, patch, placed, ruffled, solid } from '../figure/shapes.ts'
import { flower, star } from '../species/ornaments.ts'

// Each piece stands on the point 0 0.

/** A light that floats. */
export const spark = (x: number, y: number, size: number) =>
  dot(x, y, size * 2, size * 2, '#fff6c8', { opacity: 0.35 }) + placed(star(0, 0, 24), x, y, size / 24)

/**
 * Drawn at 36 and then scaled: a size of 18 halves it.
 */
export const blossom = (x: number, y: number, size: number, colour: string) =>
  placed(flower(0, 0, 36, colour), x, y, size / 36)

/**
 * For a height of 100 the trunk ends at -60, inside the crown, which runs from about -40 to -104.
 */
export const tree = (height: number, crown: string, trunk = '#a9745a') =>
  solid(
    `${-height * 0.07},2,0.3 ${-height * 0.05},${-height * 0.6} ${height * 0.05},${-height * 0.6} ${height * 0.07},2,0.3`,
    trunk,
    { rim: 4 },
  ) + solid(ruffled(0, -height * 0.72, height * 0.34, height * 0.32, 7, 0.1), crown, { rim: 5 })

/**
 * The trunk is 30 high whatever the height. At 190 the lowest tier's foot is at -26.6, still low
 * enough to cover the trunk's top.
 */
export const pine = (height: number, colour: string) =>
  solid('-7,4 -6,-30 6,-30 7,4', '#8a5f52', { rim: 4 }) +
  [0, 1, 2]
    .map((tier) => {
      // The tiers overlap and shrink upwards: for a height of 100 their feet are at -14, -38 and
      // -62 and their tips at -52, -76 and -100, so the last tip is exactly the height.
      const foot = -height * (0.14 + tier * 0.24)
      const wide = height * (0.3 - tier * 0.07)
      return solid(
        `0,${foot - height * 0.38},0.2 ${-wide},${foot},0.4 ${-wide * 0.3},${foot + 7},0.6 ${wide * 0.3},${foot + 7},0.6 ${wide},${foot},0.4`,
        colour,
        { rim: 5 },
      )
    })
    .join('')

/**
 * The marks stop at 0.46 of the height, just below the crown, whose lower edge is at about half.
 */
export const birch = (height: number, crown: string) =>
  solid(`-8,4 -6,${-height * 0.7} 6,${-height * 0.7} 9,4`, '#fdf6f1', { rim: 5 }) +
  [0.14, 0.3, 0.46]
    .map((up, index) => line(`M${index % 2 ? -5 : 1} ${-height * up}h6`, '#7d6a80', 4))
    .join('') +
  solid(ruffled(0, -height * 0.78, height * 0.22, height * 0.28, 6, 0.09), crown, { rim: 5 })

/**
 * The height follows from the width: the top lies at 0.36 of it, so a cloud 150 wide is about 54
 * high.
 */
export const cloud = (width: number, colour = '#ffffff', rim = 5) =>
  solid(
    `${-width * 0.5},0,0.8 ${-width * 0.47},${-width * 0.16} ${-width * 0.28},${-width * 0.2},0.4 ${-width * 0.1},${-width * 0.36} ${width * 0.14},${-width * 0.28},0.5 ${width * 0.32},${-width * 0.25} ${width * 0.46},${-width * 0.1},0.7 ${width * 0.48},0,0.8`,
    colour,
    { rim },
  )

export const mushroom = (height: number, cap: string) =>
  solid(
    `${-height * 0.13},4 ${-height * 0.1},${-height * 0.6} ${height * 0.1},${-height * 0.6} ${height * 0.14},4`,
    '#fff0dc',
    { rim: 5 },
  ) +
  solid(
    `0,${-height} ${-height * 0.36},${-height * 0.8} ${-height * 0.46},${-height * 0.52},0.7 0,${-height * 0.56} ${height * 0.46},${-height * 0.52},0.7 ${height * 0.36},${-height * 0.8}`,
    cap,
    { rim: 5 },
  ) +
  dot(-height * 0.18, -height * 0.76, height * 0.08, height * 0.06, '#fff6ea') +
  dot(height * 0.16, -height * 0.7, height * 0.06, height * 0.045, '#fff6ea')

/**
 * A lean shifts the head sideways by that many units, and the head adds 0.24 of the height above
 * the stalk.
 */
export const dandelion = (height: number, lean = 0) =>
  line(`M0 0Q${lean * 0.2} ${-height * 0.5} ${lean} ${-height}`, '#7fae62', 7) +
  dot(lean, -height, height * 0.24, height * 0.24, '#ffffff', { opacity: 0.75 }) +
  Array.from({ length: 14 }, (_, index) => {
    const angle = (index / 14) * 2 * Math.PI
    const reach = height * 0.24
    return (
      line(
        `M${lean} ${-height}L${Math.round(lean + Math.cos(angle) * reach)} ${Math.round(-height + Math.sin(angle) * reach)}`,
        '#dfe9f2',
        3,
      ) +
      dot(
        Math.round(lean + Math.cos(angle) * reach),
        Math.round(-height + Math.sin(angle) * reach),
        5,
        5,
        '#ffffff',
      )
    )
  }).join('') +
  ball(lean, -height, height * 0.06, height * 0.06, '#c9a46a', { rim: 3 })

/**
 * Here lean is a turn in degrees about the foot, not a shift as in dandelion; the pale facet is
 * inside the turned group and leans along.
 */
export const crystal = (height: number, colour: string, lean = 0) =>
  placed(
    solid(
      `${-height * 0.15},4,0 ${-height * 0.2},${-height * 0.62},0 0,${-height},0 ${height * 0.2},${-height * 0.66},0 ${height * 0.14},4,0`,
      colour,
      { rim: 5 },
    ) +
      patch(
        `${-height * 0.1},-4,0 ${-height * 0.12},${-height * 0.6},0 0,${-height * 0.9},0 ${-height * 0.01},-4,0`,
        '#ffffff',
        { opacity: 0.4 },
      ),
    0,
    0,
    1,
    lean,
  )

export const reeds = (height: number) =>
  [-18, -6, 8, 20]
    .map((x, index) => {
      // For a height of 90 the tops are at -90, -75.6 and -61.2, then -90 again; the second and
      // fourth stalks get a brown head.
      const top = -height * (1 - (index % 3) * 0.16)
      return (
        line(`M${x} 2Q${x} ${top * 0.5} ${x * 1.4} ${top}`, '#6f9a58', 5) +
        (index % 2 ? ball(x * 1.4, top, 6, 15, '#a06a4c', { rim: 3 }) : '')
      )
    })
    .join('')

/**
 * Centred on 0 0 instead of standing on it, and size is a scale: the glow reaches 46 times size,
 * so callers lift it off the ground.
 */
export const lantern = (size: number, colour = '#ff7a5c') =>
  placed(
    dot(0, 0, 46, 46, '#ffd98a', { opacity: 0.3 }) +
      line('M0 -40v18M0 20v14', '#7a4a4a', 4) +
      ball(0, 0, 22, 20, colour, { rim: 5 }) +
      line('M-10 -20h20M-10 20h20', '#7a4a4a', 6),
    0,
    0,
    size,
  )

/**
 * The point 0 0 is in the grass, where a tree or home can stand; the rock reaches half the width
 * below, 75 for 150.
 */
export const isle = (width: number, grass: string) =>
  solid(
    `${-width * 0.5},0 ${-width * 0.3},${width * 0.24},0.5 ${-width * 0.08},${width * 0.3},0.4 0,${width * 0.5},0.3 ${width * 0.14},${width * 0.28},0.4 ${width * 0.34},${width * 0.2},0.5 ${width * 0.5},0`,
    '#b99484',
    { rim: 5 },
  ) +
  solid(
    `${-width * 0.52},0 ${-width * 0.3},${-width * 0.1} ${width * 0.2},${-width * 0.12} ${width * 0.52},0 ${width * 0.3},${width * 0.07} 0,${width * 0.1} ${-width * 0.3},${width * 0.08}`,
    grass,
    { rim: 5 },
  )

/**
 * The snow starts at 0.97 of the height and keeps just inside the slopes, so the peak's rim stays
 * visible.
 */
export const peak = (width: number, height: number, colour: string, snow = '#ffffff') =>
  solid(
    `${-width * 0.5},0,0.3 ${-width * 0.2},${-height * 0.56},0.5 0,${-height},0.3 ${width * 0.18},${-height * 0.6},0.5 ${width * 0.5},0,0.3`,
    colour,
    { rim: 6 },
  ) +
  patch(
    `0,${-height * 0.97},0.3 ${-width * 0.13},${-height * 0.7},0.3 ${-width * 0.05},${-height * 0.74},0.3 0,${-height * 0.62},0.3 ${width * 0.06},${-height * 0.74},0.3 ${width * 0.12},${-height * 0.7},0.3`,
    snow,
  )

/**
 * A flat oval centred on 0 0: a width of 240 gives about 120 to each side and 36 up and down.
 */
export const pool = (width: number, colour: string, depth = 0.3) =>
  solid(ruffled(0, 0, width * 0.5, width * depth * 0.5, 5, 0.07), colour, {
    rim: 5,
    fill: fade('#ffffff', colour),
  })
