/*
 * Draws a floating hooded ghost at three ages, the oldest with a lantern and stars. Hood and hem
 * are complete outlines in canvas coordinates and are not mirrored, so they can lean to one side.
 * The hem is painted first, then the sleeves, then the hood with the face on it.
 */
import { fade } from '../figure/colours.ts'
import { face } from '../figure/face.ts'
import { type Figure, part, stiff } from '../figure/figure.ts'
import { ball, both, dot, line, mirrored, solid } from '../figure/shapes.ts'
import { star } from './ornaments.ts'

const dusk = '#7a78cc'
const veil = fade('#7d7bd2', '#b9f2ee')
const pale = '#eefbff'
const lampLight = '#ffe28a'

interface Ghost {
  hood: string
  hem: string
  /**
   * Middle height, half width and half height of the pale oval, then the size of the eyes. The
   * hood's points do not follow it, so a new y needs a new hood.
   */
  faceAt: [y: number, width: number, height: number, eyes: number]
  /**
   * How far the hands are stretched to the sides; 0 leaves out both sleeves.
   */
  sleeve: number
  /**
   * Brings the three stars as well as the lantern.
   */
  lamp: boolean
}

function ghost({ hood, hem, faceAt: [y, width, height, eyes], sleeve, lamp }: Ghost): Figure {
  // The lantern is a part inside the left arm, so it goes along with it, and has its own pivot at
  // the top of its string. The highest star clears the oval: 206 - 64 - 28 = 114.
  return {
    colour: dusk,
    afloat: true,
    drawing: [
      part('tail', 256, 330, solid(hem, dusk, { fill: veil })),
      stiff(
        0.35,
        part(
          'armLeft',
          190,
          310,
          sleeve ? sleeveOf(sleeve) : '',
          lamp ? part('dangle', 84, 344, lantern) : '',
        ),
      ),
      stiff(0.35, part('armRight', 322, 310, sleeve ? mirrored(sleeveOf(sleeve)) : '')),
      part(
        'head',
        256,
        330,
        solid(hood, dusk),
        ball(256, y, width, height, pale, { rim: 6 }),
        face(256, y, { size: eyes, gap: 46, cheeks: 50, glow: '#3ba7b8', mouth: 'smile' }),
        lamp
          ? star(256, y - height - 28, 24, lampLight) + both(star(176, y - height + 12, 12, lampLight))
          : '',
      ),
    ],
  }
}

/**
 * The left sleeve, with the hand first so that the cuff covers some of it. A length of 70 puts the
 * hand at x 90.
 */
const sleeveOf = (length: number) =>
  ball(160 - length, 340, 17, 17, pale, { rim: 6 }) +
  solid(`220,262 ${180 - length * 0.8},300,0.6 ${156 - length},322,0.3 ${184 - length},380,0.3 216,340`, dusk)

/**
 * Fixed at x 84 to hang from the hand of a sleeve of 70; another length needs a new x here and in
 * the pivot. The faint disc comes before the glass, so it glows around it.
 */
const lantern =
  line('M84 344v26', '#6a5a8c', 5) +
  dot(84, 404, 62, 62, lampLight, { opacity: 0.25 }) +
  solid('60,380,0.3 108,380,0.3 118,408 104,436,0.3 64,436,0.3 50,408', lampLight) +
  line('M64 380h40M66 436h36', '#8a5a3c', 8)

export const yingni: Figure[] = [
  ghost({
    faceAt: [330, 88, 70, 1.25],
    sleeve: 0,
    lamp: false,
    hood: '256,210 300,160 352,150,0.2 334,196 384,280 376,380 300,430 212,430 136,380 128,290 180,222',
    hem: '170,390 210,450 290,480 372,470,0.2 330,450 350,380',
  }),
  ghost({
    faceAt: [262, 84, 68, 1.15],
    sleeve: 34,
    lamp: false,
    hood: '240,130 296,70 366,66,0.2 336,116 382,210 384,300 362,346,0.2 306,334 256,366,0.3 206,334 150,346,0.2 128,300 130,210 176,150',
    hem: '170,320 150,400 130,450,0.3 190,436 230,478,0.3 290,446 380,482,0.2 356,420 340,320',
  }),
  ghost({
    faceAt: [206, 78, 64, 1.05],
    sleeve: 70,
    lamp: true,
    hood: '244,74 304,18 392,26,0.2 346,66 380,150 378,240 356,300,0.2 306,292 256,336,0.3 206,292 156,300,0.2 134,240 132,150 176,92',
    hem: '176,270 140,380 80,460,0.2 150,446 190,488,0.2 250,452 312,494,0.2 356,452 470,474,0.2 400,380 336,270',
  }),
]
