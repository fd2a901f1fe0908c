/*
 * Draws a sweet of spun sugar on a paper cone, with a face, in four sizes. The lowest cloud
 * carries the face, and cone, arms and ears take their places from its middle, width and height.
 * Further clouds are stacked above it, and the last one carries the topping. The stack is one part
 * and the topping another inside it, so the topping follows the clouds.
 */
import { fade } from '../figure/colours.ts'
import { face } from '../figure/face.ts'
import { type Figure, part } from '../figure/figure.ts'
import { ball, both, mirrored, patch, ruffled, solid, symmetric } from '../figure/shapes.ts'
import { star } from './ornaments.ts'

const pink = '#ffb3d0'
const blue = '#a9dcff'
const cream = '#fff1e2'
const spun = fade('#ffc9de', '#c7d5ff')

interface Candy {
  /** Clouds from the face upwards: their middle, width and height. */
  clouds: [y: number, width: number, height: number][]
  /**
   * Half the width of the paper at its open rim; the foot is 0.44 of that.
   */
  cone: number
  top: 'wisp' | 'star'
}

function candy({ clouds, cone, top }: Candy): Figure {
  const [faceCloud, ...above] = clouds
  // An empty list falls back to zeros here and for the highest cloud, instead of failing when it
  // is taken apart.
  const [y = 0, width = 0, height = 0] = faceCloud ?? []
  const highest = clouds.at(-1) ?? [0, 0, 0]
  // Ten below the top edge of the last cloud, so that the topping is sunk into it: 98 - 34 + 10 =
  // 74 for the tallest sweet. With a single cloud this is the face cloud itself.
  const summit = highest[0] - highest[2] + 10
  // Colours alternate by distance from the face, blue first, so the index is taken before the list
  // is reversed. The reversal lets each lower cloud cover the foot of the one above, and it works
  // on the new array from map, leaving the input alone.
  return {
    colour: pink,
    drawing: [
      both(ball(226, 472, 24, 13, pink)),
      paper(cone, y + height * 0.6),
      part('armLeft', 206, y + height + 14, ball(196, y + height + 22, 15, 24, cream)),
      part('armRight', 306, y + height + 14, ball(316, y + height + 22, 15, 24, cream)),
      part(
        'head',
        256,
        y + height,
        part(
          'dangle',
          256,
          y - height,
          part('dangle', 256, summit, top === 'star' ? star(256, summit - 18, 34) : wisp(summit)),
          ...above
            .map(([middle, across, up], index) =>
              solid(ruffled(256, middle, across, up, 8 - index, 0.13, index), index % 2 ? pink : blue),
            )
            .reverse(),
        ),
        part('earLeft', 256 - width * 0.84, y, earOf(width, y)),
        part('earRight', 256 + width * 0.84, y, mirrored(earOf(width, y))),
        solid(ruffled(256, y, width, height, 10, 0.12), pink, { fill: spun }),
        solid(symmetric(`256,${y - 52} 186,${y - 40} 164,${y + 18} 200,${y + 66} 256,${y + 76}`), cream, {
          rim: 5,
        }),
        face(256, y + 10, { size: 1.2, gap: 45, glow: '#c85a90', mouth: 'cat' }),
      ),
    ],
  }
}

const earOf = (width: number, y: number) => {
  // Must stay the same x as the pivot given to the ear in candy. A width of 134 gives 143.44,
  // inside the cloud's edge at 122, so the cloud hides the ear's root.
  const x = 256 - width * 0.84
  return solid(
    `${x + 16},${y - 30} ${x - 34},${y - 16} ${x - 48},${y + 42} ${x - 14},${y + 40} ${x + 18},${y + 10}`,
    cream,
  )
}

const wisp = (y: number) =>
  solid(`232,${y + 14} 228,${y - 26} 268,${y - 50} 292,${y - 22},0.5 264,${y - 24} 282,${y + 14}`, blue)

/** The paper cone around which everything is spun. */
const paper = (width: number, top: number) =>
  solid(
    `${256 - width},${top} ${256 - width * 0.44},468,0.5 ${256 + width * 0.44},468,0.5 ${256 + width},${top}`,
    cream,
  ) +
  patch(
    `${256 - width * 0.8},${top + 30},0 ${256 + width * 0.5},466,0 ${256 + width * 0.1},466,0 ${256 - width * 0.66},${top + 78},0`,
    '#ff8fb4',
    { opacity: 0.8 },
  ) +
  patch(
    `${256 - width * 0.1},${top + 20},0 ${256 + width * 0.66},${top + 84},0 ${256 + width * 0.78},${top + 34},0 ${256 + width * 0.5},${top + 10},0`,
    '#ff8fb4',
    { opacity: 0.8 },
  )

/**
 * Each cloud has to overlap the one under it: in the last sweet the second reaches down to 208 +
 * 72 = 280, well past the top of the face cloud at 184.
 */
export const mianhuatang: Figure[] = [
  candy({ clouds: [[322, 134, 112]], cone: 72, top: 'wisp' }),
  candy({
    clouds: [
      [306, 150, 116],
      [196, 92, 56],
    ],
    cone: 78,
    top: 'wisp',
  }),
  candy({
    clouds: [
      [292, 168, 120],
      [186, 118, 66],
      [116, 74, 46],
    ],
    cone: 86,
    top: 'wisp',
  }),
  candy({
    clouds: [
      [304, 190, 120],
      [208, 146, 72],
      [142, 102, 50],
      [98, 60, 34],
    ],
    cone: 96,
    top: 'star',
  }),
]
