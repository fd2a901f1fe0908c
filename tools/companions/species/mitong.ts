/*
 * Draws a coiled serpent at three ages. The number of coils gives the height at which the neck
 * begins, the length of the neck gives the chin, and neck, hood and head are placed from those
 * two. The tail is painted first, then the coils from the floor upwards, then the head part with
 * the hood behind the neck.
 */
import { fade } from '../figure/colours.ts'
import { face } from '../figure/face.ts'
import { type Drawing, type Figure, move, part } from '../figure/figure.ts'
import { ball, dot, mirrored, patch, solid, symmetric } from '../figure/shapes.ts'

const violet = '#a78bea'
const cream = '#fff2dd'
const gold = '#ffcf5c'
const dream = fade('#ffb5dd', '#7c8cf0')

interface Serpent {
  /** Half the width of each coil, from the floor upwards. */
  coils: number[]
  neck: number
  head: number
  /**
   * Length of a feather before its turn shortens it; zero means no hood and no gold crown either.
   */
  hood: number
}

function serpent({ coils, neck, head, hood }: Serpent): Figure {
  // A coil counts 60 although it is 88 high, so neighbours overlap by 28. Three coils put the neck
  // at 476 - 180 = 296.
  const top = 476 - coils.length * 60
  const chin = top - neck
  // The neck gets one crease for each full 26 of its length: 34 gives one, 96 gives three, at 40,
  // 66 and 92 below the chin.
  return {
    colour: violet,
    drawing: [
      part(
        'tail',
        380,
        440,
        solid('330,412 420,420 446,368 436,326,0.2 486,366 480,440 420,474 330,474', violet),
        ball(440, 320, 17, 17, gold, { rim: 5 }),
      ),
      ...coils.map((width, index) => coil(width, 438 - index * 60)),
      part(
        'head',
        256,
        top + 10,
        hood ? hoodOf(hood, chin) : '',
        solid(
          `204,${chin - 10} 200,${top - 10} 214,${top + 36} 298,${top + 36} 312,${top - 10} 308,${chin - 10}`,
          violet,
        ),
        patch(`226,${chin} 224,${top} 234,${top + 26} 278,${top + 26} 288,${top} 286,${chin}`, cream),
        ...Array.from({ length: Math.floor(neck / 26) }, (_, step) =>
          patch(`M228 ${chin + 40 + step * 26}q28 12 56 0`, '#d9b7a0', { fill: 'none' }),
        ),
        move(0, chin - 300, head, ...headOf(hood > 0)),
      ),
    ],
  }
}

/**
 * Spots sit at shares of the half width, and those further out a little higher, so the row is
 * curved. With a width of 176 the share 0.66 lies 116 to the right and is raised by 4.6.
 */
const coil = (width: number, y: number) =>
  ball(256, y, width, 44, violet) +
  [-0.62, -0.2, 0.24, 0.66]
    .map((share) => dot(256 + width * share, y + 3 - Math.abs(share) * 7, 13, 10, gold, { opacity: 0.85 }))
    .join('')

const eyeSpot = (x: number, y: number, size: number) =>
  ball(x, y, size, size * 1.2, gold, { rim: 4 }) +
  dot(x, y + 2, size * 0.62, size * 0.8, '#5a46b8') +
  dot(x - size * 0.18, y - size * 0.26, size * 0.2, size * 0.24, '#ffffff')

/** A hood like a peacock's fan, with an eye on each feather. */
function hoodOf(reach: number, chin: number): Drawing {
  // Degrees from upright, from left to right, so each feather lies over the one before it.
  const feathers = [-84, -50, -17, 17, 50, 84].map((turn) => {
    // Outer feathers are shorter: a turn of 84 takes off 84 / 420, a fifth, so a reach of 226
    // becomes 180.8.
    const long = reach * (1 - Math.abs(turn) / 420)
    // The feather is drawn upright and turned as a group, so its eye turns with it. The point it
    // turns around, 10 below the chin, is also the pivot of the whole hood.
    return `<g transform="rotate(${turn} 256 ${chin + 10})">${solid(
      `256,${chin + 20},0 206,${chin - long * 0.66} 256,${chin - long},0.7 306,${chin - long * 0.66}`,
      violet,
      { fill: dream },
    )}${eyeSpot(256, chin - long * 0.76, 17)}</g>`
  })
  return part('dangle', 256, chin + 10, ...feathers)
}

const fin = '168,250 118,204,0.1 120,250,0.4 88,264,0.1 124,286,0.4 112,322,0.1 176,306'

const headOf = (crowned: boolean): Drawing[] => [
  part('earLeft', 170, 274, solid(fin, violet, { fill: dream })),
  part('earRight', 342, 274, mirrored(solid(fin, violet, { fill: dream }))),
  solid(symmetric('256,172 190,188 144,254 158,320 214,348 256,352'), violet),
  patch(symmetric('256,300 200,304 190,328 256,344'), cream),
  crowned ? solid(symmetric('256,118,0.1 230,160,0.2 192,138,0.1 204,196 256,190'), gold) : '',
  solid('256,180,0.2 240,204,0.4 256,230,0.2 272,204,0.4', gold, { rim: 5 }),
  face(256, 266, { size: 1.36, gap: 46, chin: 34, glow: '#e06ac0', mouth: 'smile' }),
]

export const mitong: Figure[] = [
  serpent({ coils: [146], neck: 34, head: 1.08, hood: 0 }),
  serpent({ coils: [156, 116], neck: 60, head: 0.96, hood: 0 }),
  serpent({ coils: [176, 132], neck: 96, head: 0.8, hood: 226 }),
]
