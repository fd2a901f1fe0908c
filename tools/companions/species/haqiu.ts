/*
 * Builds a young and a grown elephant from one function. An ear scale and a trunk outline are
 * given for each, and the grown flag picks the ornaments, tusks, scarf length and face size. Feet,
 * bubble and petals are finished strings made once, while the ears are drawn anew for their scale.
 * What hangs from the trunk has fixed coordinates, so it has to be kept in step with the trunk's
 * outline.
 */
import { face } from '../figure/face.ts'
import { type Figure, part } from '../figure/figure.ts'
import { ball, both, dot, limb, line, mirrored, patch, placed, solid, symmetric } from '../figure/shapes.ts'
import { flower } from './ornaments.ts'

const blue = '#9bd0ea'
const pink = '#ffc2cf'
const scarf = '#f2645c'
const ivory = '#fff6df'

interface Elephant {
  /**
   * Scale of the ears about the point where they join the head.
   */
  ear: number
  /**
   * Outline in absolute coordinates, closed at the root near y 250 behind which the face lies.
   */
  trunk: string
  /**
   * Also lengthens the loose end of the scarf, whose far corner moves from x 392 to 452.
   */
  grown: boolean
}

/**
 * The head is split into two parts with the same name and point, so that they move together. The
 * scarf's band lies between them: over the chin, but under the trunk. The trunk is a dangle part
 * within the second, so it takes the head's movement and adds its own.
 */
function elephant({ ear, trunk, grown }: Elephant): Figure {
  return {
    colour: blue,
    drawing: [
      part(
        'tail',
        340,
        430,
        limb('M330 446Q376 468 398 440', blue, 8),
        ball(404, 434, 12, 15, scarf, { rim: 5 }),
      ),
      solid(symmetric('256,290 180,330 142,420 170,474 256,480'), blue),
      patch(symmetric('256,372 212,390 208,448 256,466'), ivory, { opacity: 0.7 }),
      both(foot),
      part('armLeft', 176, 372, ball(166, 400, 26, 38, blue)),
      part('armRight', 336, 372, ball(346, 400, 26, 38, blue)),
      part(
        'dangle',
        320,
        348,
        solid(
          `300,336 ${grown ? 420 : 372},350 ${grown ? 452 : 392},396,0.3 ${grown ? 410 : 356},392 308,366`,
          scarf,
        ),
      ),
      part(
        'head',
        256,
        340,
        part('earLeft', 176, 220, earOf(ear)),
        part('earRight', 336, 220, mirrored(earOf(ear))),
        solid(symmetric('256,128 186,146 150,220 164,300 212,344 256,352'), blue),
        grown
          ? placed(
              flower(0, 0, 30, '#ffffff') + flower(44, 4, 24, '#ffe27a') + flower(-42, 6, 24, pink),
              256,
              140,
            )
          : line('M250 132q-8 -26 -28 -30M256 130q2 -32 -8 -44M264 132q14 -22 30 -22', '#5b84ae', 8),
        face(256, 240, { size: grown ? 1.12 : 1.28, gap: 58, glow: '#3479a8', cheeks: 64, mouth: 'none' }),
        grown ? both(solid('204,302 178,330 170,362,0.3 206,346 226,314', ivory, { rim: 5 })) : '',
      ),
      solid(symmetric('256,348 190,330 172,350 200,374 256,384'), scarf),
      part('head', 256, 340, part('dangle', 256, 280, solid(trunk, blue), grown ? petals : bubble)),
    ],
  }
}

const foot = ball(204, 468, 40, 20, blue) + [182, 204, 226].map((x) => dot(x, 476, 7, 5, ivory)).join('')

/**
 * The shape is drawn around its own origin, so scaling leaves the joint at 176, 204 in place. Its
 * left edge at -110 lands near x 90 for a scale of 0.78 and near 53 for 1.12.
 */
const earOf = (size: number) =>
  placed(
    solid('20,-50 -50,-84 -110,-40 -108,40 -50,74 20,50', blue) +
      patch('4,-34 -46,-58 -88,-28 -86,30 -46,50 4,34', pink),
    176,
    204,
    size,
  )

/**
 * Its right edge is 142 + 32 = 174, exactly where the young trunk's tip begins, so it seems blown
 * from there.
 */
const bubble = ball(142, 296, 32, 32, '#d8f2ff', { opacity: 0.85, rim: 5 }) + dot(131, 284, 9, 10, '#ffffff')

/**
 * Placed around the tip of the grown trunk, near 92, 282 and 50, 296.
 */
const petals = flower(58, 236, 26, pink) + flower(22, 196, 16, '#ffffff') + flower(30, 262, 15, '#ffe27a')

export const haqiu: Figure[] = [
  elephant({
    ear: 0.78,
    grown: false,
    trunk: '256,254 232,274 226,312 196,322 174,302,0.5 158,326,0.5 192,358 250,350 284,304 280,274',
  }),
  elephant({
    ear: 1.12,
    grown: true,
    trunk:
      '256,246 232,268 222,312 184,344 124,330 92,282,0.5 50,296,0.5 76,366 160,404 244,378 284,318 280,268',
  }),
]
