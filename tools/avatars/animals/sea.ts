/*
 * Builds pictures of sea animals as finished SVG strings while the module loads. Each entry hands
 * colours, a head and ready-drawn pieces to face(), which paints background, `behind`, head,
 * `marks`, `front` and eyes in that order, so a later piece covers an earlier one. whale() and
 * seal() fill in what several animals share and then call face(); the others call it directly.
 * Within one slot the order of the `+` parts decides in the same way what lies on top.
 */
import { face, type Head } from '../face.ts'
import { arms, claws, sideFins, spout, threads, topFin } from '../limbs.ts'
import { eyePatches, lowerFace, spikes, spots } from '../marks.ts'
import { grin, tusks, whiskers } from '../muzzles.ts'
import { both, line, oval, shape } from '../shapes.ts'

interface Skin {
  background: string
  skin: string
  belly: string
  /**
   * Painted over the belly and cut off at the head's edge, so it may run past it: the whale's
   * middle throat line goes down to y 170, though the head ends at 112 + 50 = 162.
   */
  marks?: string
  /**
   * Comes after the side fins and covers them where they meet. The head hides its lower end, so a
   * top fin or a horn needs no neat foot.
   */
  behind?: string
  /**
   * Comes after the grin and isn't cut to the head. The shark's mouth relies on this: at x 100 it
   * reaches from y 130 to 138 and so hides the grin, which passes there at about 134.
   */
  front?: string
  /**
   * Replaces the default head as a whole. A field left out then takes the default of headPath(),
   * not the one in whale(): with only a width given, the height would be 52 instead of 50.
   */
  head?: Head
  /**
   * Without it eyes() draws no ring around the pupils. The orca needs one, as its skin is nearly
   * as dark as they are.
   */
  white?: string
}

/** Whales and fish of their kind: a broad face with a light throat. */
const whale = ({
  background,
  skin,
  belly,
  marks = '',
  behind = '',
  front = '',
  head = { width: 62, height: 50, y: 112, chin: 0.8 },
  white,
}: Skin) =>
  face({
    background,
    fur: skin,
    head,
    behind: sideFins(skin) + behind,
    marks: lowerFace(belly, { y: 128, rise: 4 }) + marks,
    front: grin(124, 22) + front,
    eyes: { apart: 38, y: 108, white },
  })

/**
 * The line runs from x 90 to 110 through the middle of the oval. Its black is one third opaque (55
 * of ff), so it gives a darker shade of whatever colour the lips have.
 */
const lips = (colour: string, y = 128) => oval(100, y, 13, 8, colour) + line(`M90 ${y}h20`, '#00000055', 3)

/**
 * `extra` goes in first, so the light pads cover it: the walrus's tusks start at y 138 and the
 * pads reach down to 130 + 14 = 144, which hides their roots. It is part of `front` and therefore
 * not cut to the head, so spots passed here must lie within the outline themselves.
 */
const seal = (background: string, fur: string, light: string, extra = '') =>
  face({
    background,
    fur,
    head: { width: 56, height: 50, chin: 0.78 },
    front: extra + both(oval(88, 130, 16, 14, light)) + oval(100, 118, 10, 7, '#2e2723') + whiskers(light),
    eyes: { size: 10, apart: 27, y: 100 },
  })

/**
 * Shared by the clownfish and the goldfish: a change here moves both outlines, while their
 * stripes, scales and eyes keep their own fixed places.
 */
const fish: Head = { width: 54, height: 48, y: 106, chin: 0.62 }

/**
 * Some numbers depend on each other across slots. The crab's stalks stand at x 82 because its eyes
 * are 18 from the middle, and the clownfish's white stripe of 12 over a dark one of 20 leaves a
 * dark edge of 4 on either side.
 */
export const sea = {
  seal: seal(
    '#b9d8ee',
    '#a3aab5',
    '#d5dae0',
    spots('#858c98', [
      [70, 76, 5],
      [88, 68, 4],
      [124, 72, 6],
      [140, 90, 4],
    ]),
  ),
  walrus: seal('#d3e5de', '#a5735a', '#d3a88e', tusks(138, 36)),
  dolphin: whale({
    background: '#f8e0c0',
    skin: '#6fa3c8',
    belly: '#e9f2f7',
    behind: topFin('#5c90b5', 22),
    front: oval(100, 112, 24, 15, '#6fa3c8'),
  }),
  whale: whale({
    background: '#cfe6f4',
    skin: '#3f74ad',
    belly: '#dfe9f0',
    behind: spout('#7fc0e8'),
    marks: line('M70 134v30M85 138v30M100 140v30M115 138v30M130 134v30', '#b9cbd8', 4),
  }),
  orca: whale({
    background: '#bfe3e6',
    skin: '#2b2d38',
    belly: '#fbfbf9',
    behind: topFin('#2b2d38', 40),
    marks: eyePatches('#fbfbf9', { apart: 38, y: 88, width: 15, height: 9, turn: -24 }),
    white: '#5b5e6e',
  }),
  narwhal: whale({
    background: '#d8d5f0',
    skin: '#8fa5b8',
    belly: '#e6ecf0',
    behind:
      shape('M92 70L100 2L108 70Z', '#f3e3c0') + line('M95 50l10 -6M96 36l8 -5M97 22l6 -4', '#d9c08c', 3),
    marks: spots('#73899d', [
      [74, 80, 5],
      [90, 72, 4],
      [118, 78, 5],
      [132, 88, 4],
      [104, 86, 3],
    ]),
  }),
  manatee: face({
    background: '#c9e8d9',
    fur: '#8f979b',
    head: { width: 54, height: 52, chin: 0.9 },
    behind: sideFins('#7d858a', { y: 150, turn: -40 }),
    front:
      oval(100, 134, 36, 25, '#a3abaf') +
      both(
        oval(90, 122, 4, 5, '#5a6165') +
          spots('#7d858a', [
            [76, 134, 2],
            [84, 140, 2],
            [74, 142, 2],
          ]),
      ) +
      grin(142, 14, '#5a6165'),
    eyes: { apart: 32, y: 98, size: 6.5 },
  }),
  shark: whale({
    background: '#f6d8cf',
    skin: '#6f8496',
    belly: '#f4f6f7',
    behind: topFin('#5f7486', 36),
    front:
      shape('M74 126Q100 150 126 126Q100 134 74 126Z', '#54303a') +
      line('M80 129l5 6l5 -4l5 6l5 -5l5 5l5 -6l5 4l5 -6', '#ffffff', 4),
    marks: both(line('M46 116v14M54 118v14', '#56697a', 4)),
  }),
  clownfish: face({
    background: '#b5e0ea',
    fur: '#f5802e',
    head: fish,
    behind:
      sideFins('#f5802e') +
      sideFins('#2e2723', { length: 28, width: 16 }) +
      sideFins('#f5802e', { length: 24, width: 12 }) +
      topFin('#f5802e', 20),
    marks: both(line('M68 50Q52 104 68 166', '#2e2723', 20) + line('M68 50Q52 104 68 166', '#ffffff', 12)),
    front: lips('#f9b27a'),
    eyes: { apart: 20, y: 98, white: '#ffffff' },
  }),
  goldfish: face({
    background: '#cfeadb',
    fur: '#f7a12e',
    head: fish,
    behind: both(shape('M56 100Q8 70 10 108Q4 146 60 124Z', '#fbc56a')) + topFin('#fbc56a', 26),
    marks: both(line('M52 120q8 8 16 0M58 136q8 8 16 0M74 146q8 8 16 0', '#e08414', 4)),
    front: lips('#fbd9a0'),
    eyes: { apart: 28, y: 96, size: 10, white: '#fff6e4' },
  }),
  pufferfish: face({
    background: '#f3dcea',
    fur: '#f2cf5e',
    head: { width: 62, height: 58, y: 106, chin: 0.72 },
    behind:
      spikes('#d9a52e', { inner: 58, outer: 78, count: 20 }) +
      sideFins('#d9a52e', { apart: 74, length: 16, width: 11 }),
    marks:
      lowerFace('#fdf8e6', { y: 118, rise: 2 }) +
      spots('#b9872a', [
        [72, 70, 5],
        [92, 62, 4],
        [114, 68, 5],
        [132, 78, 4],
      ]),
    front: lips('#f6a48c', 124),
    eyes: { apart: 32, size: 10 },
  }),
  octopus: face({
    background: '#c5e4ee',
    fur: '#e4708a',
    head: { width: 54, height: 56, y: 88, chin: 0.6 },
    behind: arms('#e4708a'),
    marks: spots('#f29ab0', [
      [76, 52, 7],
      [96, 44, 5],
      [124, 54, 6],
    ]),
    front: grin(108, 11),
    eyes: { apart: 22, y: 90, size: 9 },
  }),
  jellyfish: face({
    background: '#2f4a7d',
    fur: '#d9a8ea',
    head: { width: 56, height: 44, y: 88, chin: 0.95 },
    behind: threads('#c48fdb'),
    marks: spots('#efd3f7', [
      [76, 60, 8],
      [98, 54, 5],
      [126, 64, 6],
    ]),
    front: grin(102, 9),
    eyes: { apart: 20, y: 92 },
  }),
  crab: face({
    background: '#f7e4b6',
    fur: '#e4553a',
    head: { width: 58, height: 36, y: 122, chin: 0.7 },
    behind:
      claws('#e4553a') +
      both(
        line('M52 138Q32 142 24 158M58 148Q42 158 38 172', '#c4402a', 8) + line('M82 96V76', '#e4553a', 8),
      ),
    front: grin(128, 14),
    eyes: { apart: 18, y: 74, size: 9, white: '#ffffff' },
  }),
  starfish: face({
    background: '#bfe3ea',
    fur: '#f6a04a',
    head: { width: 30, height: 30, y: 110 },
    behind: `<path d="M100 28L120 82L176 86L132 120L148 174L100 142L52 174L68 120L24 86L80 82Z" fill="#f6a04a" stroke="#f6a04a" stroke-width="20" stroke-linejoin="round"/>${spots(
      '#fbc98c',
      [
        [100, 40, 5],
        [100, 60, 4],
        [160, 92, 5],
        [142, 94, 4],
        [40, 92, 5],
        [58, 94, 4],
        [64, 158, 5],
        [136, 158, 5],
      ],
    )}`,
    front: grin(118, 10),
    eyes: { apart: 16, y: 104 },
  }),
  axolotl: face({
    background: '#cdeadf',
    fur: '#f7b9c6',
    head: { width: 62, height: 42, y: 112, chin: 0.75 },
    behind: both(line('M56 96Q34 84 18 62M52 110Q28 104 10 94M54 124Q32 126 14 128', '#e4708a', 10)),
    front: grin(122, 20),
    eyes: { apart: 38, y: 106, size: 6.5 },
  }),
}
