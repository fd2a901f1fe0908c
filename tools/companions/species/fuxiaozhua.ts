/*
 * Generates three forms of a gliding creature from a few measures. The function glider works out
 * where the left hand and foot are, stretches a skin between them and the body, and mirrors the
 * finished wing for the right. The wings are the arm parts, so whatever a pose does to the arms,
 * such as the beat that poseAt adds, moves skin and paws as one. Body and head follow the wings in
 * the drawing and cover their inner edges.
 */
import { fade } from '../figure/colours.ts'
import { face } from '../figure/face.ts'
import { type Figure, move, part, stiff } from '../figure/figure.ts'
import { ball, both, dot, line, mirrored, type Point, patch, solid, symmetric } from '../figure/shapes.ts'
import { leaf } from './ornaments.ts'

const fur = '#d98a86'
const cream = '#fff0e2'
const pad = '#ffc9cf'
const sail = fade('#ffd2cf', '#ff9fae')

interface Glider {
  /** How far the hands reach out, and how high. */
  reach: number
  /**
   * Raises the hand from y 250; the skin's upper edge follows by only 0.3 of it.
   */
  lift: number
  /**
   * Pushes the outer hind corner of the skin further out.
   */
  hem: number
  head: number
  /**
   * Outline of the tail, in absolute coordinates.
   */
  plume: string
  /**
   * Swaps the mark on the brow for leaves and a ball. Only these form a dangle part, so the first
   * two forms have nothing that a pose's dangle could move.
   */
  wreath: boolean
}

function glider({ reach, lift, hem, head, plume, wreath }: Glider): Figure {
  // A reach of 150 and a lift of 10 put the hand at 106, 240. The widest form has it at 30, 140,
  // where the paw of radius 30 just about touches x 0.
  const hand: Point = [256 - reach, 250 - lift]
  // The foot goes out with the reach but keeps its height, so a larger lift stretches the skin
  // upwards only.
  const foot: Point = [256 - reach * 0.62, 396]
  const skin = solid(
    `230,236 ${hand[0] + 14},${hand[1] + 4},0.2 ${256 - reach * 0.84},${296 - lift * 0.3} ${256 - reach * 0.9 - hem},340,0.2 ${256 - reach * 0.7},350 ${foot[0]},${foot[1]},0.2 250,380`,
    fur,
    { fill: sail },
  )
  // The paws come after the skin so that they cover its corners.
  const wing = [
    skin,
    line(`M226 290Q${256 - reach * 0.5} 290 ${256 - reach * 0.82 - hem * 0.6} 332`, '#e8899a', 5),
    paw(hand[0], hand[1], -40),
    paw(foot[0], foot[1], 200),
  ]
  // Only the form with a reach of 226 passes the threshold and gets the smaller factor.
  const flap = reach > 200 ? 0.12 : 0.3
  return {
    colour: fur,
    afloat: true,
    drawing: [
      part('tail', 256, 392, solid(plume, fur)),
      stiff(flap, part('armLeft', 236, 300, ...wing)),
      stiff(flap, part('armRight', 276, 300, mirrored(wing.join('')))),
      solid(symmetric('256,222 206,260 194,350 220,402 256,414'), fur),
      patch(symmetric('256,270 222,290 216,350 234,386 256,394'), cream),
      part(
        'head',
        256,
        270,
        move(
          0,
          -64,
          head,
          part('earLeft', 190, 200, earOf),
          part('earRight', 322, 200, mirrored(earOf)),
          solid(symmetric('256,164 186,178 142,246 160,308 214,338 256,344'), fur),
          patch(symmetric('256,236,0 204,204 164,256 184,308 256,334'), cream),
          wreath
            ? part(
                'dangle',
                256,
                176,
                both(leaf(240, 182, 54, -76) + leaf(214, 184, 44, -40)) +
                  ball(256, 178, 14, 14, '#ff6f86', { rim: 5 }),
              )
            : patch('246,168,0 266,168,0 256,222,0', '#8f4e58'),
          face(256, 264, { size: 1.25, gap: 50, chin: 34, glow: '#b8506a' }),
          dot(256, 292, 9, 6.5, '#8f3f55'),
        ),
      ),
    ],
  }
}

/**
 * A finished drawing and not a function, unlike in some sibling species, since the ears differ
 * between forms only by the scale of the head.
 */
const earOf =
  solid('170,222 136,186 156,146 202,156 222,186', fur) +
  patch('172,206 152,184 164,162 192,170 200,186', '#ffb9c2')

/**
 * Drawn around 0, 0 and then turned and moved, so the turn happens about the paw's own centre. The
 * outer toes sit at -4.75 and the middle one at -10, which makes an arc.
 */
const paw = (x: number, y: number, turn: number) =>
  `<g transform="translate(${x} ${y}) rotate(${turn})">${ball(0, 0, 30, 27, fur)}${dot(0, 7, 13, 10, pad)}${[-15, 0, 15].map((side) => dot(side, -10 + Math.abs(side) * 0.35, 6, 7, pad)).join('')}</g>`

export const fuxiaozhua: Figure[] = [
  glider({
    reach: 150,
    lift: 10,
    hem: 0,
    head: 1.08,
    plume: '250,380 300,420 356,410 372,436,0.5 330,470 262,450',
    wreath: false,
  }),
  glider({
    reach: 196,
    lift: 50,
    hem: 14,
    head: 0.94,
    plume: '250,380 300,430 380,400 424,420,0.4 392,470 310,484 250,440',
    wreath: false,
  }),
  glider({
    reach: 226,
    lift: 110,
    hem: 20,
    head: 0.84,
    plume: '246,380 300,440 380,400 420,352 470,370,0.3 462,440 390,488 300,490 246,440',
    wreath: true,
  }),
]
