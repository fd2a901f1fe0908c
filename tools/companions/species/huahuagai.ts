/*
 * Builds a small and a full-grown mushroom from the measures of cap and stalk. The body is drawn
 * first with the face on it, and the cap follows as the head part, covering the top of the stalk.
 * So turning the head tips the cap and its ornaments, while the face stays with the body. Outlines
 * grow with the measures, but spots and flowers on the cap have fixed places chosen by the grown
 * flag.
 */
import { face } from '../figure/face.ts'
import { type Figure, part } from '../figure/figure.ts'
import { ball, both, dot, mirrored, outline, patch, placed, solid, symmetric } from '../figure/shapes.ts'
import { flower, leaf } from './ornaments.ts'

const cream = '#ffe9cf'
const red = '#f4696f'

interface Mushroom {
  /** Half the width of the cap, and where it begins. */
  cap: number
  /**
   * The y of the cap's highest point, so a smaller number makes a taller cap.
   */
  top: number
  /**
   * Half the width of the body at its widest, and also the measure for arms and veil.
   */
  stalk: number
  eyes: number
  /**
   * Besides the ornaments this adds the veil and lengthens the leaves that serve as arms from 54
   * to 62.
   */
  grown: boolean
}

/**
 * The spots of the grown form at x 90 and 420 fit only its wide cap, which starts at x 30. The
 * small cap spans 104 to 408, so check them whenever a cap's width changes.
 */
function mushroom({ cap, top, stalk, eyes, grown }: Mushroom): Figure {
  const brim = 262
  // The lower edge arches: it is at brim - 12 = 250 in the middle and brim + 14 = 276 near the
  // ends, which leaves room for the face.
  const hat = symmetric(
    `256,${top} ${256 - cap * 0.6},${top + 34} ${256 - cap},${brim - 44} ${256 - cap * 0.93},${brim + 14} ${256 - cap * 0.4},${brim - 4} 256,${brim - 12}`,
  )
  // Starts at 210, well above the cap's lower edge at 250, so that no gap opens when the cap tips
  // a little.
  const body = symmetric(
    `256,210 ${256 - stalk * 0.72},230 ${256 - stalk * 0.86},340 ${256 - stalk},430 ${256 - stalk * 0.6},470 256,476`,
  )
  return {
    colour: red,
    drawing: [
      both(ball(214, 468, 32, 17, cream)),
      part('armLeft', 256 - stalk * 0.8, 372, leaf(256 - stalk * 0.8, 374, grown ? 62 : 54, -112)),
      part('armRight', 256 + stalk * 0.8, 372, mirrored(leaf(256 - stalk * 0.8, 374, grown ? 62 : 54, -112))),
      solid(body, cream),
      grown ? frill(stalk) : '',
      face(256, 332, { size: eyes, gap: 50, glow: '#b65a6c', mouth: 'smile' }),
      part(
        'head',
        256,
        brim,
        solid(hat, red),
        patch(
          symmetric(
            `256,${brim - 26} ${256 - cap * 0.5},${brim - 17} ${256 - cap * 0.86},${brim + 2},0.4 ${256 - cap * 0.4},${brim - 7} 256,${brim - 15}`,
          ),
          '#ffd3c0',
          { opacity: 0.8 },
        ),
        dot(256 - cap * 0.5, top + 62, cap * 0.17, 14, '#ffffff', { opacity: 0.35 }),
        grown
          ? [
              flower(150, 190, 36, '#ffffff'),
              flower(356, 168, 40, '#ffe27a'),
              dot(300, 220, 17, 13, '#fff3e6'),
              dot(90, 232, 13, 11, '#fff3e6'),
              dot(214, 214, 12, 9, '#fff3e6'),
              dot(420, 226, 12, 10, '#fff3e6'),
            ].join('')
          : [
              dot(174, 200, 24, 18, '#fff3e6'),
              dot(322, 178, 20, 15, '#fff3e6'),
              dot(262, 222, 14, 10, '#fff3e6'),
            ].join(''),
        part(
          'dangle',
          256,
          top + 6,
          grown ? crown(top) : placed(leaf(0, 0, 40, -50) + leaf(0, 0, 44, 24) + flowerBud, 256, top + 6),
        ),
      ),
    ],
  }
}

/**
 * Its lower end is exactly at 0, so it stands on the point where it is placed, between the two
 * leaves.
 */
const flowerBud = ball(0, -18, 15, 18, '#ffd9ea')

/**
 * Takes the cap's top and uses absolute coordinates, whereas the bud is drawn around 0 and then
 * placed. The flower comes last to cover the roots of the leaves.
 */
const crown = (top: number) =>
  leaf(256, top + 8, 62, -64) + leaf(256, top + 8, 62, 64) + flower(256, top - 6, 48, '#ffd9ea')

/** The veil that a full-grown mushroom wears. */
const frill = (stalk: number) =>
  solid(
    outline(
      symmetric(
        `256,398 ${256 - stalk * 0.92},384,0.4 ${256 - stalk * 1.5},452,0.3 ${256 - stalk * 1.02},444,0 ${256 - stalk * 0.72},466 ${256 - stalk * 0.36},450,0 256,470`,
      ),
    ),
    '#fff3e6',
  )

export const huahuagai: Figure[] = [
  mushroom({ cap: 152, top: 120, stalk: 100, eyes: 1.08, grown: false }),
  mushroom({ cap: 226, top: 96, stalk: 106, eyes: 1.12, grown: true }),
]
