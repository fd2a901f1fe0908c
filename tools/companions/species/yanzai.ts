/*
 * Draws a lion at four ages, with flames for its crown, the tip of its tail and, in the two
 * oldest, its mane. lion gets the line of the back from the legs and stretches the body to the
 * right from a fixed front, so hind legs and tail move with the length. headOf draws the head at a
 * fixed place, and lion then moves and scales it to the back. Flames and manes share one fade.
 */
import { fade, shadeOf } from '../figure/colours.ts'
import { face } from '../figure/face.ts'
import { type Drawing, type Figure, move, part, stiff } from '../figure/figure.ts'
import {
  ball,
  both,
  dot,
  limb,
  line,
  mirrored,
  type Point,
  patch,
  round,
  solid,
  symmetric,
} from '../figure/shapes.ts'

const fur = '#ffab55'
const cream = '#fff0d6'
const ember = '#e8483a'
const fire = fade('#ffd84a', '#ff5a3c')

/** Tongues of fire around a middle; all of them lick upwards. */
function blaze(
  x: number,
  y: number,
  width: number,
  height: number,
  tongues: number,
  length: number,
): Point[] {
  // Two points for each tongue, a tip and the valley after it, go once around from the top. An odd
  // number of tongues puts a valley at the very bottom: with 11 it is index 11, at half a turn.
  return Array.from({ length: tongues * 2 }, (_, index): Point => {
    const angle = (index / tongues) * Math.PI
    const tip = index % 2 === 0
    // 1 at the top, falling to 0.45 at the sides and staying there below. As it is taken off y,
    // even the lowest tips bend upwards.
    const upwards = 0.45 + 0.55 * Math.max(0, Math.cos(angle))
    // For the mane 122, 108, 11, 44 the first tip lies at 262 - 108 - 44 = 110. Tips are nearly
    // sharp, valleys well rounded.
    return [
      round(x + Math.sin(angle) * (width + (tip ? length * 0.6 : 0))),
      round(y - Math.cos(angle) * height - (tip ? length * upwards : 0)),
      tip ? 0.1 : 1.2,
    ]
  })
}

/**
 * The tip is 104 above the given point and the foot 20 below it, both multiplied by size.
 */
const flame = (x: number, y: number, size: number): string =>
  `<g transform="translate(${x} ${y}) scale(${size})">${solid(
    '0,20 -34,0 -30,-40 -36,-66,0.1 -12,-52 4,-104,0.1 26,-54 38,-66,0.1 34,-4',
    ember,
    { fill: fire },
  )}${patch('0,12 -16,-4 -2,-46,0.1 16,-4', '#fff2a8')}</g>`

interface Lion {
  body: number
  legs: number
  head: number
  /**
   * Handed to blaze in just this order; null leaves the mane out.
   */
  mane: [width: number, height: number, tongues: number, length: number] | null
  tail: number
  crown: number
}

function lion({ body, legs, head, mane, tail, crown }: Lion): Figure {
  const back = 478 - legs
  // The head moves by back - 340, less 20 times what its scale lacks to 1: a back of 362 and a
  // scale of 0.84 give 18.8. Far legs come before the body, near legs after it.
  return {
    colour: fur,
    drawing: [
      stiff(
        0.6,
        part(
          'tail',
          280 + body,
          back - 20,
          limb(`M${270 + body} ${back}Q${340 + body} ${back} ${336 + body} ${back - 60}`, fur, 14),
          part('dangle', 336 + body, back - 60, flame(336 + body, back - 62, tail)),
        ),
      ),
      leg(246, back, shadeOf(fur)) + leg(240 + body, back, shadeOf(fur)),
      solid(
        `190,${back - 70} ${250 + body},${back - 74} ${300 + body},${back - 20} ${270 + body},${back + 30} 190,${back + 26} 160,${back - 20}`,
        fur,
      ),
      leg(196, back, fur) + leg(276 + body, back, fur),
      part(
        'head',
        216,
        back - 50,
        move(-40, back - 84 - 256 - (1 - head) * 20, head, ...headOf(mane, crown)),
      ),
    ],
  }
}

/**
 * Ankle, foot and toes keep their heights; the upper edge follows the back, so a longer leg grows
 * above 448.
 */
const leg = (x: number, top: number, colour: string) =>
  solid(
    `${x - 27},${top - 8} ${x - 19},448 ${x - 34},468,0.8 ${x - 26},482,0.6 ${x + 20},482,0.6 ${x + 18},448 ${x + 27},${top - 8}`,
    colour,
  ) + line(`M${x - 18} 470v8M${x - 4} 470v8`, '#9a5a3c', 4)

const ear = ball(178, 186, 34, 34, fur) + dot(180, 190, 17, 17, ember, { opacity: 0.7 })

/**
 * Mane and crown flame come first, so that ears and skull cover their inner parts.
 */
const headOf = (mane: Lion['mane'], crown: number): Drawing[] => [
  mane ? part('dangle', 256, 300, solid(blaze(256, 262, ...mane), ember, { fill: fire })) : '',
  part('dangle', 256, 200, flame(256, 182, crown)),
  part('earLeft', 196, 204, ear),
  part('earRight', 316, 204, mirrored(ear)),
  solid(symmetric('256,172 190,186 148,250 158,314 212,346 256,350'), fur),
  patch(symmetric('256,288 212,288 196,318 226,340 256,342'), cream),
  both(patch('166,254 148,262,0 164,272', ember) + patch('170,284 152,296,0 172,302', ember)),
  face(256, 258, { size: 1.28, gap: 50, chin: 40, cheeks: 58, glow: '#c8402c' }),
  solid('242,290 270,290 256,304', '#8c3038', { rim: 0 }),
]

export const yanzai: Figure[] = [
  lion({ body: 60, legs: 56, head: 1.1, mane: null, tail: 0.5, crown: 0.5 }),
  lion({ body: 80, legs: 76, head: 1, mane: null, tail: 0.75, crown: 0.9 }),
  lion({ body: 96, legs: 96, head: 0.9, mane: [122, 108, 11, 44], tail: 0.9, crown: 0.9 }),
  lion({ body: 110, legs: 116, head: 0.84, mane: [150, 134, 13, 84], tail: 1.2, crown: 1 }),
]
