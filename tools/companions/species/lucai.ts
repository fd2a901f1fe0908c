/*
 * Draws a deer at three ages, as vector shapes on a canvas whose middle is x 256 and whose floor
 * is near y 480. A few sizes and the kind of antlers go in; they are turned into the heights of
 * back and brow, and tail, legs, body and neck are laid out from these. The head is drawn at a
 * fixed place and size, then moved and scaled to the brow. The finished list comes last because
 * building it reads the constants above it.
 */
import { fade, shadeOf } from '../figure/colours.ts'
import { face } from '../figure/face.ts'
import { type Drawing, type Figure, move, part } from '../figure/figure.ts'
import { ball, both, dot, line, mirrored, patch, solid, symmetric } from '../figure/shapes.ts'
import { star } from './ornaments.ts'

const fur = '#dcb9ee'
const cream = '#fff4ec'
const hoof = '#8d6bb0'
const dawn = fade('#8fe6d4', '#ff9fc4')

interface Deer {
  /**
   * Distance from y 476 up to the line of the back; body, tail and head rise with it.
   */
  legs: number
  neck: number
  /** The size of the head: the young are nearly all head. */
  head: number
  /**
   * Picks the tail as well. With 'crown' a front leg is lifted, a star sits on the chest and drops
   * hang from the antlers.
   */
  antlers: 'buds' | 'forked' | 'crown'
}

function deer({ legs, neck, head, antlers }: Deer): Figure {
  // Since y grows downwards, higher means smaller: legs of 158 put the back at 318, and a neck of
  // 50 then puts the brow at 318 - 66 - 50 = 202.
  const back = 476 - legs
  const brow = back - 66 - neck
  // Later entries cover earlier ones, so the far legs, in the shade colour, come before the body
  // and the near legs after it.
  return {
    colour: fur,
    drawing: [
      part('tail', 396, back - 40, tails[antlers](back)),
      leg(286, back, shadeOf(fur)) + leg(352, back, shadeOf(fur)),
      solid(
        `214,${back - 50} 300,${back - 62} 388,${back - 58} 410,${back - 16} 380,${back + 26} 290,${back + 30} 216,${back + 22} 196,${back - 12}`,
        fur,
      ),
      [
        [300, -34, 11],
        [334, -40, 9],
        [366, -30, 12],
        [344, -14, 8],
        [310, -10, 8],
      ]
        .map(([x = 0, y = 0, r = 0]) => dot(x, back + y, r, r * 0.8, cream))
        .join(''),
      antlers === 'crown' ? raisedLeg(232, back) : leg(232, back, fur),
      leg(384, back, fur),
      part(
        'head',
        226,
        back - 20,
        solid(`174,${brow + 20} 178,${back - 20} 216,${back + 20} 262,${back - 20} 236,${brow + 20}`, fur),
        patch(`190,${brow + 50} 194,${back - 12} 216,${back + 12} 234,${back - 14} 214,${brow + 50}`, cream),
        antlers === 'crown' ? star(214, back - 12, 20) : '',
        move(-52, brow - 256, head, ...headOf(antlers)),
      ),
    ],
  }
}

/**
 * Runs from the back down to a fixed floor. The narrowest part is halfway between top and 480, so
 * a top of 400 puts it at 440. The hoof keeps its height whatever the length of the leg.
 */
const leg = (x: number, top: number, colour: string) =>
  solid(
    `${x - 25},${top - 14} ${x - 10},${(top + 480) / 2} ${x - 13},478,0.4 ${x + 13},478,0.4 ${x + 10},${(top + 480) / 2} ${x + 25},${top - 14}`,
    colour,
  ) + solid(`${x - 15},458,0.3 ${x - 17},479,0.4 ${x + 17},479,0.4 ${x + 14},458,0.3`, hoof)

/**
 * Functions and not finished shapes, because a tail starts from the back, whose height differs
 * from figure to figure.
 */
const tails: Record<Deer['antlers'], (back: number) => string> = {
  buds: (back) => solid(`384,${back - 30} 400,${back - 76} 432,${back - 82} 426,${back - 36}`, cream),
  forked: (back) => solid(`384,${back - 30} 404,${back - 90} 446,${back - 104},0.5 440,${back - 36}`, cream),
  crown: (back) =>
    solid(
      `388,${back - 46} 430,${back - 120} 488,${back - 130},0.2 466,${back - 92} 496,${back - 60},0.2 456,${back - 40} 470,${back + 6},0.2 404,${back - 10}`,
      fur,
      { fill: dawn },
    ),
}

/** A front leg in the middle of a step. */
const raisedLeg = (x: number, top: number) =>
  solid(
    `${x - 6},${top + 104},0.4 ${x + 4},${top + 130},0.4 ${x + 30},${top + 118},0.4 ${x + 20},${top + 94},0.4`,
    hoof,
  ) +
  solid(
    `${x - 24},${top - 20} ${x - 42},${top + 62},0.7 ${x - 4},${top + 108},0.4 ${x + 20},${top + 94},0.4 ${x - 10},${top + 56} ${x + 28},${top}`,
    fur,
  )

const ear =
  solid('188,238,0.4 146,196 92,198,0.3 122,246 184,264', fur) +
  patch('176,240 146,212 112,208,0.3 134,238 174,254', '#ff9fc4', { opacity: 0.75 })

/**
 * Left halves, worked out as the module loads. antler is called here before its own lines, which
 * works because it is a function declaration; as a const arrow it would throw.
 */
const antlerShapes: Record<Deer['antlers'], string> = {
  buds: solid('212,200 206,164 222,158 234,196', '#c8a4d8', { fill: dawn }),
  forked: antler('220,204 204,150 166,134,0.4 202,130 198,92,0.4 222,130 238,200'),
  crown: antler(
    '220,204 196,158 146,156 108,120,0.3 152,134 180,136 150,82 156,40,0.3 172,84 196,122 206,92 198,56,0.3 222,92 216,142 238,200',
  ),
}

function antler(points: string): string {
  return solid(points, '#c8a4d8', { fill: dawn })
}

/**
 * A thread 22 long with a drop below it; the middle of the drop lies 32 under the given point.
 */
const dew = (x: number, y: number) =>
  line(`M${x} ${y}v22`, '#b79ad0', 3) + ball(x, y + 32, 8, 11, '#8fe6d4', { rim: 4 })

/**
 * Antlers and ears come first so that the skull covers their roots. The right ear turns at 328,
 * which is 512 - 184, the mirror image of the left pivot.
 */
const headOf = (antlers: Deer['antlers']): Drawing[] => [
  both(antlerShapes[antlers]),
  antlers === 'crown' ? part('dangle', 256, 130, both(dew(114, 126) + dew(160, 160))) : '',
  part('earLeft', 184, 248, ear),
  part('earRight', 328, 248, mirrored(ear)),
  solid(symmetric('256,182 196,196 166,252 182,302 222,334 256,340'), fur),
  patch(symmetric('256,284 216,292 206,318 228,331 256,334'), cream),
  patch(symmetric('256,194 240,212 256,238,0'), cream, { opacity: 0.8 }),
  face(256, 268, { size: 1.2, gap: 50, chin: 38, cheeks: 42, glow: '#8f62c8' }),
  dot(256, 302, 12, 8, '#6b3f6e'),
]

export const lucai: Figure[] = [
  deer({ legs: 76, neck: 0, head: 1.06, antlers: 'buds' }),
  deer({ legs: 112, neck: 26, head: 0.92, antlers: 'forked' }),
  deer({ legs: 158, neck: 50, head: 0.86, antlers: 'crown' }),
]
