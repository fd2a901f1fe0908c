/*
 * Builds three forms around one fan-shaped shell. For the youngest the fan stands behind it as the
 * head part and a bowl drawn last hides its lower half; the two walkers carry the fan as their
 * tail part. The fan is computed from its lower point, reach, number of ribs and spread, so the
 * forms differ mainly in those numbers. The crowned flag adds the ornaments of the oldest.
 */
import { fade, rimOf } from '../figure/colours.ts'
import { face } from '../figure/face.ts'
import { type Figure, part, stiff } from '../figure/figure.ts'
import {
  ball,
  both,
  dot,
  line,
  outline,
  type Point,
  patch,
  round,
  solid,
  symmetric,
} from '../figure/shapes.ts'

const gold = '#ffc24a'
const skin = '#ffd9c2'
const pearl = '#fbeff6'

/** A fan of ribs around its lower point. */
function fan(x: number, y: number, reach: number, ribs: number, spread: number, slim = 1): string {
  // Angle of a rib from straight up, in radians. With 7 ribs and a spread of 150, rib 0 is at -75
  // degrees, rib 3.5 upright and rib 7 at 75.
  const angleOf = (rib: number) => ((rib / ribs - 0.5) * spread * Math.PI) / 180
  // Share is the distance from the lower point as a part of the reach. Slim narrows only x, so the
  // height stays the same.
  const at = (rib: number, share: number): Point => [
    round(x + Math.sin(angleOf(rib)) * reach * share * slim),
    round(y - Math.cos(angleOf(rib)) * reach * share),
  ]
  // Makes the scalloped rim: whole ribs give notches at 0.96 of the reach and the halves between
  // them bulge to 1.04. Seven ribs make 15 points, and an odd number puts a bulge at the top.
  const edge = Array.from(
    { length: ribs * 2 + 1 },
    (_, index): Point =>
      index % 2 ? at(index / 2, 1.04) : [at(index / 2, 0.96)[0], at(index / 2, 0.96)[1], 0],
  )
  // One line fewer than ribs, because the two outer borders are already the edge of the shape.
  const furrows = Array.from({ length: ribs - 1 }, (_, index) => {
    const [fromX, fromY] = at(index + 1, 0.25)
    const [toX, toY] = at(index + 1, 0.9)
    return line(`M${fromX} ${fromY}L${toX} ${toY}`, rimOf(gold), 5)
  })
  // The outline is closed by a short base, 60 wide and 14 below the fan's point.
  return `${solid([[x - 30, y + 14, 0.3], ...edge, [x + 30, y + 14, 0.3]], gold, { fill: sunrise })}<g opacity=".5">${furrows.join('')}</g>`
}

/**
 * Has to stand above baby, which calls fan while the module loads; a const can't be read before
 * its own line has run.
 */
const sunrise = fade('#ffe58a', '#ff9a5c')

/**
 * The face lies outside the head part, so a turn of the head moves the shell behind it. There is
 * no tail or dangle part here for a pose to move.
 */
const baby: Figure = {
  colour: gold,
  drawing: [
    part('head', 256, 400, fan(256, 400, 236, 7, 150)),
    solid(symmetric('256,250 170,272 126,350 150,420 256,440'), skin),
    face(256, 322, { size: 1.35, gap: 50, glow: '#c9743a', mouth: 'smile' }),
    part('armLeft', 150, 392, ball(146, 388, 20, 15, skin)),
    part('armRight', 362, 392, ball(366, 388, 20, 15, skin)),
    bowl(),
  ],
}

/** The lower shell, in which the baby sits. */
function bowl(): string {
  const edge = '92,388,0.4 256,410 420,388,0.4 398,440 330,478 256,484 182,478 114,440'
  // The ridges draw together downwards: the one at -104 runs from x 152 to about 199, as its lower
  // end keeps 0.55 of the offset.
  return (
    solid(edge, gold, { fill: sunrise }) +
    `<g opacity=".5">${[-104, -54, 0, 54, 104].map((x) => line(`M${256 + x} ${408 - Math.abs(x) * 0.08}L${256 + x * 0.55} 470`, rimOf(gold), 5)).join('')}</g>`
  )
}

interface Walker {
  reach: number
  ribs: number
  /**
   * Angle of the whole fan in degrees, half of it to each side.
   */
  spread: number
  crowned: boolean
}

/**
 * The fan's top is 1.04 of the reach above y 440: about 109 for a reach of 318 and 59 for 366. The
 * body, arms and head come later and cover its base.
 */
function walker({ reach, ribs, spread, crowned }: Walker): Figure {
  return {
    colour: gold,
    drawing: [
      stiff(0.15, part('tail', 256, 440, fan(256, 440, reach, ribs, spread, 0.76))),
      both(ball(212, 470, 36, 16, skin)),
      solid(symmetric('256,290 190,320 158,420 186,470 256,476'), skin),
      patch(symmetric('256,372 214,388 206,440 256,462'), '#fff4ea'),
      crowned ? frills() : '',
      part('armLeft', 186, 366, ball(182, 396, 20, 34, skin)),
      part('armRight', 326, 366, ball(330, 396, 20, 34, skin)),
      crowned ? ball(256, 412, 34, 34, pearl, { rim: 5 }) + dot(246, 400, 10, 9, '#ffffff') : '',
      part(
        'head',
        256,
        350,
        solid(symmetric('256,166 182,184 138,262 160,330 256,356'), skin),
        both(dot(176, 214, 16, 10, '#ffb39a', { opacity: 0.7 })),
        part(
          'dangle',
          256,
          170,
          crowned ? crown : dot(256, 186, 0, 0, skin) + ball(256, 162, 20, 20, pearl, { rim: 5 }),
        ),
        face(256, 264, { size: crowned ? 1.15 : 1.28, gap: 52, glow: '#c9743a', mouth: 'smile' }),
      ),
    ],
  }
}

/**
 * The side pearl is drawn once on the left peak and mirrored from x 184 to 328, where the right
 * peak is.
 */
const crown =
  solid(
    outline([
      [196, 196, 0.3],
      [184, 140, 0.1],
      [222, 164, 0.1],
      [256, 116, 0.1],
      [290, 164, 0.1],
      [328, 140, 0.1],
      [316, 196, 0.3],
      [256, 186],
    ]),
    gold,
  ) +
  ball(256, 112, 15, 15, pearl, { rim: 5 }) +
  both(ball(184, 138, 11, 11, pearl, { rim: 5 }))

const frills = () =>
  both(solid('200,350 120,372 76,440,0.3 112,436 104,474,0.3 150,452 172,478,0.3 206,430', '#ffb39a'))

export const jinbeibei: Figure[] = [
  baby,
  walker({ reach: 318, ribs: 7, spread: 140, crowned: false }),
  walker({ reach: 366, ribs: 11, spread: 168, crowned: true }),
]
