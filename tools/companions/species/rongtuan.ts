/*
 * Draws a ball of fur in three sizes, the largest with a wreath of flowers. Outlines of fur are
 * kept as half shapes of unit size; furry stretches one to a given size and place and completes
 * the other side, for the body as well as the tail. fluff sets the middle of the body so that it
 * stands on the floor, and derives ears, paws, face and fringe from that middle and the two sizes.
 */
import { face } from '../figure/face.ts'
import { type Figure, part } from '../figure/figure.ts'
import {
  ball,
  both,
  line,
  middle,
  mirrored,
  type Point,
  patch,
  pointsOf,
  round,
  solid,
  symmetric,
} from '../figure/shapes.ts'
import { flower } from './ornaments.ts'

const oat = '#f6dcb4'
const cream = '#fff6e6'
const toffee = '#d59a68'

/** The left half of a ball of fur that is 2 wide and 2 high: smooth above, with soft locks at the cheek. */
const puff =
  '0,-1 -0.5,-0.89 -0.86,-0.54 -0.98,-0.1 -1.1,0.1,0.5 -0.97,0.13,0.7 -1.1,0.34,0.5 -0.93,0.36,0.7 -1,0.58,0.5 -0.8,0.62,0.8 -0.5,0.87 0,1'

/** The same with locks that reach the floor. */
const longPuff =
  '0,-1 -0.5,-0.89 -0.85,-0.5 -0.98,0 -1.12,0.3,0.5 -0.99,0.3,0.7 -1.17,0.66,0.5 -0.98,0.64,0.7 -1.08,0.98,0.4 -0.78,0.86,0.7 -0.68,1.06,0.4 -0.44,0.9,0.7 -0.26,1.08,0.4 0,0.93,0.7'

/**
 * Mirroring works around the middle of the canvas, so the half shape is scaled there first,
 * completed, and then shifted by x - middle. For the smallest tail x is 407.84 and the width 46: a
 * point at -1 goes to 210 and ends near 361.8.
 */
const furry = (x: number, y: number, width: number, height: number, shape: string) =>
  symmetric(
    pointsOf(shape).map(
      ([across, down, roundness]): Point => [middle + across * width, y + down * height, roundness],
    ),
  ).map(([across, down, roundness]): Point => [round(across + x - middle), round(down), roundness])

interface Fluff {
  /**
   * Half the width of the body, as height is half its height, since the outlines are scaled from
   * the middle outwards.
   */
  width: number
  height: number
  fur: string
  eyes: number
  ear: number
  /**
   * Points whose x is on the canvas but whose y counts from the top of the body, negative above
   * it.
   */
  fringe: string
  blossom: boolean
}

function fluff({ width, height, fur, eyes, ear, fringe, blossom }: Fluff): Figure {
  // Puts the lower edge of the short fur at 462. The long locks reach further: 266 + 196 * 1.08 is
  // about 478.
  const y = 462 - height
  // At least 88 below the middle, so that the paws, which reach 16 up, stay clear of the face
  // patch ending at 64. Heights of 134 and 160 get the 88, and 196 gets 94.08.
  const paws = y + Math.max(88, height * 0.48)
  const earX = 256 - width * 0.66
  const earY = y - height * 0.74
  // Tail, feet and ears come before the body, which covers their inner parts. Fringe and wreath
  // are a part inside the head, so they go along with the face.
  return {
    colour: oat,
    drawing: [
      part('tail', 256 + width * 0.8, 420, solid(furry(256 + width * 1.04, 400, 46, 44, puff), toffee)),
      both(ball(206, 470, 34, 15, toffee)),
      part('earLeft', earX, earY + 20, earOf(earX, earY, ear)),
      part('earRight', 512 - earX, earY + 20, mirrored(earOf(earX, earY, ear))),
      solid(furry(256, y, width, height, fur), oat),
      line(
        `M${256 - width * 0.5} ${y + height * 0.62}q14 16 6 34M${256 + width * 0.42} ${y + height * 0.66}q-4 18 -18 26M${256 - width * 0.06} ${y + height * 0.74}q2 16 -8 26`,
        toffee,
        6,
      ),
      part('armLeft', 256 - width * 0.5, y + height * 0.4, ball(256 - width * 0.4, paws, 22, 16, toffee)),
      part('armRight', 256 + width * 0.5, y + height * 0.4, ball(256 + width * 0.4, paws, 22, 16, toffee)),
      part(
        'head',
        256,
        y + height * 0.5,
        patch(
          `256,${y - 60} 170,${y - 50} 140,${y + 12} 190,${y + 58} 256,${y + 64} 322,${y + 58} 372,${y + 12} 342,${y - 50}`,
          cream,
          { opacity: 0.8 },
        ),
        face(256, y, { size: eyes, gap: 50, glow: '#9a5f34' }),
        part(
          'dangle',
          256,
          y - height,
          solid(
            pointsOf(fringe).map(([x, down, roundness]): Point => [x, y - height + down, roundness]),
            toffee,
          ),
          blossom ? wreath(y - height + 44) : '',
        ),
      ),
    ],
  }
}

/**
 * A row holds x, drop, size and colour. Mixing numbers and text gives each entry the type number
 * or string, hence the conversions, which change no value.
 */
const wreath = (y: number) =>
  [
    [150, 22, 30, '#ffffff'],
    [196, 0, 26, '#ffb9c8'],
    [240, -8, 30, '#ffe27a'],
    [286, -6, 26, '#ffffff'],
    [328, 6, 30, '#ffb9c8'],
    [366, 30, 24, '#ffe27a'],
  ]
    .map(([x, down, size, colour]) => flower(Number(x), y + Number(down), Number(size), String(colour)))
    .join('')

/**
 * The inner ear is set 3 inwards and 5 down; mirroring keeps it turned towards the face on the
 * right side too.
 */
const earOf = (x: number, y: number, size: number) =>
  ball(x, y, size, size, toffee) + ball(x + 3, y + 5, size * 0.52, size * 0.52, '#ffb9a8', { rim: 0 })

export const rongtuan: Figure[] = [
  fluff({
    width: 146,
    height: 134,
    fur: puff,
    eyes: 1.38,
    ear: 30,
    blossom: false,
    fringe: '226,14 222,-20,0.4 246,-16,0.5 262,-44,0.3 284,-10 280,18 256,34,0.4',
  }),
  fluff({
    width: 172,
    height: 160,
    fur: puff,
    eyes: 1.34,
    ear: 36,
    blossom: false,
    fringe:
      '196,18 226,-14 262,-40,0.2 290,-10 326,26 336,66,0.2 296,50,0.6 276,86,0.2 248,50,0.6 212,76,0.2',
  }),
  fluff({
    width: 196,
    height: 196,
    fur: longPuff,
    eyes: 1.3,
    ear: 46,
    blossom: true,
    fringe:
      '176,28 216,-16 250,-34,0.3 262,-14,0.7 292,-36,0.3 298,-10 336,28 352,92,0.2 306,74,0.6 290,120,0.2 256,78,0.6 222,120,0.2 206,74,0.6 160,92,0.2',
  }),
]
