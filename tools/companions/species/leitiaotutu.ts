/*
 * Generates four forms of a hare from a table of measures. The function hare derives the neck from
 * the body's height and places chest, arms, mantle and head by it, with the head drawn at a fixed
 * place, then shifted and scaled. The mantle is both a size and a switch: 0 drops the cloud at the
 * neck and the flash at the tail and lets one ear hang. The tail's own cloud is always drawn and
 * swells with the mantle.
 */
import { face } from '../figure/face.ts'
import { type Figure, move, part } from '../figure/figure.ts'
import {
  ball,
  both,
  limb,
  line,
  mirrored,
  patch,
  placed,
  ruffled,
  solid,
  symmetric,
} from '../figure/shapes.ts'

const storm = '#8fa6ee'
const cloud = '#f3f3ff'
const bolt = '#ffd63a'

interface Hare {
  /**
   * Scale of the head, which falls as the body grows.
   */
  head: number
  /** From the floor to the neck. */
  body: number
  /**
   * Length of the ears before the scale of the head is applied.
   */
  ear: number
  /** Of cloud. The youngest has none, and can't yet hold both ears up. */
  mantle: number
  /**
   * Puts a horn on the brow instead of a flat mark.
   */
  horn?: boolean
}

/**
 * The head's shift has a term for its scale, (1 - head) * 60, which sets small heads lower: 9.6
 * down for 0.84 and 4.8 up for 1.08. Without a mantle the right ear is turned by -82 instead of
 * -14.
 */
function hare({ head, body, ear, mantle, horn }: Hare): Figure {
  // A body of 106 puts the neck at 370, one of 176 at 300.
  const neck = 476 - body
  return {
    colour: storm,
    drawing: [
      part(
        'tail',
        330,
        430,
        mantle ? thunder(mantle) : '',
        solid(
          ruffled(352 + mantle * 0.2, 420 - mantle * 0.55, 44 + mantle * 0.22, 38 + mantle * 0.16, 6, 0.16),
          cloud,
        ),
      ),
      solid(symmetric(`256,${neck - 20} 206,${neck + 10} 176,420 194,468 256,474`), storm),
      patch(symmetric(`256,${neck + 30} 220,${neck + 60} 214,430 256,456`), cloud, { opacity: 0.85 }),
      both(solid('170,474 156,452 196,440 240,456 238,480 196,484', storm)),
      part('armLeft', 206, neck + 30, ball(196, neck + 62, 20, 36, storm)),
      part('armRight', 306, neck + 30, ball(316, neck + 62, 20, 36, storm)),
      mantle ? solid(ruffled(256, neck + 16, mantle, 42, 9, 0.16), cloud) : '',
      part(
        'head',
        256,
        neck,
        move(
          0,
          neck - 76 - 256 + (1 - head) * 60,
          head,
          part('earLeft', 212, 196, placed(boltEar(ear), 206, 200, 1, -14)),
          part('earRight', 300, 196, mirrored(placed(boltEar(ear), 206, 200, 1, mantle ? -14 : -82))),
          solid(
            symmetric(
              '256,166 192,182 156,240 142,286,0.7 118,304,0.2 152,312,0.6 148,330,0.2 196,334 256,342',
            ),
            storm,
          ),
          patch(symmetric('256,286 214,292 202,318 256,334'), cloud),
          horn
            ? solid('238,196 262,118,0.2 260,158,0.2 282,152,0.2 258,214,0.2 256,188,0.2', bolt, { rim: 5 })
            : patch('250,182,0 266,182,0 262,200,0 272,200,0 250,228,0 254,208,0 244,208,0', bolt),
          face(256, 262, { size: 1.25, gap: 54, chin: 36, glow: '#4a63d8' }),
        ),
      ),
    ],
  }
}

/** The flash that strikes from the cloud of its tail. */
const thunder = (size: number) =>
  placed(
    solid('-14,-10,0.2 20,-12,0.2 14,30,0.2 36,28,0.2 -2,92,0.2 2,48,0.2 -22,50,0.2', bolt, { rim: 6 }),
    384,
    424 - size * 0.36,
    size / 112,
    -18,
  )

/** A long soft ear with the jag of a lightning bolt. */
function boltEar(length: number): string {
  // Goes up to 0.46 of the length, jumps 30 sideways while it climbs only to 0.52, then runs to
  // the tip. For 120 those heights are 55.2, 62.4 and 120. It starts 14 below the joint, where the
  // head covers it.
  const jag = `M0 14L-20 ${-length * 0.46}L10 ${-length * 0.52}L-8 ${-length}`
  // The same path twice, 40 wide for the ear and 15 wide on top, so the bolt follows the middle of
  // the ear at any length.
  return limb(jag, storm, 40) + line(jag, bolt, 15)
}

export const leitiaotutu: Figure[] = [
  hare({ head: 1.08, body: 106, ear: 120, mantle: 0 }),
  hare({ head: 0.98, body: 132, ear: 150, mantle: 64 }),
  hare({ head: 0.9, body: 156, ear: 178, mantle: 94 }),
  hare({ head: 0.84, body: 176, ear: 204, mantle: 124, horn: true }),
]
