/*
 * Draws a bat at three ages, the youngest wrapped in its own wings. Wing and ribs are given for
 * the left side in canvas coordinates; bat builds one wing from them, mirrors it for the other
 * side and decides whether the pair goes behind the body or in front of it. Ruff and head follow
 * later, so they lie over the wings in both cases.
 */
import { fade } from '../figure/colours.ts'
import { face } from '../figure/face.ts'
import { type Figure, move, part, stiff } from '../figure/figure.ts'
import { ball, both, line, mirrored, patch, ruffled, solid, symmetric } from '../figure/shapes.ts'

const night = '#5d4668'
const mask = '#ffe6df'
const crimson = '#e0525a'
const lining = fade('#f0686a', '#8c3560')

interface Bat {
  wing: string
  ribs: string
  head: number
  ear: number
  /** The wings lie around the body like a blanket. */
  wrapped?: boolean
  ruff: boolean
  moon: boolean
}

function bat({ wing, ribs, head, ear, wrapped, ruff, moon }: Bat): Figure {
  // A wrapped wing has the plain body colour, on which dark ribs would vanish, so they turn
  // crimson; an open wing shows its lining and has dark ribs.
  const spread =
    solid(wing, night, wrapped ? {} : { fill: lining }) + line(ribs, wrapped ? crimson : night, 11)
  // Both wings come from the same drawing. The right one turns at 296, which is 512 - 216: if one
  // pivot moves, the other has to follow.
  const wings = [
    stiff(0.3, part('armLeft', 216, 320, spread)),
    stiff(0.3, part('armRight', 296, 320, mirrored(spread))),
  ]
  // The pair goes in at one of two places: before the body when open, after body and belly when
  // wrapped, so that it covers them. Leaving out wrapped counts as open.
  return {
    colour: night,
    afloat: true,
    drawing: [
      ...(wrapped ? [] : wings),
      both(ball(234, 456, 17, 15, mask, { rim: 6 })),
      solid(symmetric('256,280 196,320 188,390 216,444 256,456'), night),
      patch(symmetric('256,330 226,350 224,400 256,430'), mask),
      ...(wrapped ? wings : []),
      ruff ? solid(ruffled(256, 322, 96, 46, 9, 0.18), mask) : '',
      part(
        'head',
        256,
        318,
        move(
          0,
          -32,
          head,
          part('earLeft', 196, 196, earOf(ear)),
          part('earRight', 316, 196, mirrored(earOf(ear))),
          solid(symmetric('256,168 186,180 136,246 146,306 206,342 256,348'), night),
          patch(symmetric('256,226,0 212,196 162,232 164,294 214,330 256,336'), mask),
          moon
            ? part(
                'dangle',
                256,
                180,
                solid('196,96,0.1 206,146 256,172 306,146 316,96,0.1 292,130 256,142 220,130', '#ffd36b', {
                  rim: 5,
                }),
              )
            : '',
          face(256, 264, { size: 1.25, gap: 48, chin: 32, glow: '#c03a4a', mouth: 'smile' }),
          both(solid('236,306,0 247,308,0 242,322,0.2', '#ffffff', { rim: 3 })),
        ),
      ),
    ],
  }
}

/**
 * The full height lifts the tip, 0.3 of it the sides: 70 puts the tip at 106, 120 puts it at 56.
 * The lining's tip stays 20 lower. The lowest points are fixed because the head covers them.
 */
const earOf = (height: number) =>
  solid(
    `150,244 104,${170 - height * 0.3} 112,${176 - height},0.3 176,${150 - height * 0.3} 228,190`,
    night,
  ) +
  patch(
    `158,214 126,${170 - height * 0.3} 126,${196 - height},0.3 168,${156 - height * 0.2} 198,190`,
    crimson,
  )

/**
 * Reaches x 262, past the middle at 256, so the wing and its mirror image overlap down the front.
 */
const blanket =
  '236,296 180,306 128,296,0.1 132,380 116,448,0.1 158,438 186,470,0.1 214,446 246,472,0.1 262,420,0.6 258,320,0.5'

export const nianying: Figure[] = [
  bat({
    wing: blanket,
    ribs: 'M252 340Q256 400 240 454',
    head: 1.1,
    ear: 70,
    wrapped: true,
    ruff: false,
    moon: false,
  }),
  bat({
    wing: '226,318 150,262 74,250,0.1 50,330,0.3 50,396,0 100,378 126,420,0 164,392 214,420,0.2',
    ribs: 'M218 326Q150 270 80 256M90 264Q108 320 126 412M90 264Q56 320 54 388',
    head: 0.98,
    ear: 90,
    ruff: false,
    moon: false,
  }),
  bat({
    wing: '226,318 150,230 76,150,0.1 26,250 14,376,0 66,348 84,424,0 130,380 156,440,0 186,396 220,420,0.2',
    ribs: 'M218 326Q150 230 80 160M84 166Q80 300 86 412M84 166Q30 250 20 364M84 166Q140 290 156 428',
    head: 0.86,
    ear: 120,
    ruff: true,
    moon: true,
  }),
]
