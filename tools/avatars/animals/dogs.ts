/*
 * Builds the faces of foxes, wolves and dogs as finished strings of SVG, once, when the module
 * loads. The wild kinds, fox to dingo, pass a Coat to one helper that gives them pointed ears,
 * pale cheeks and a small big-nosed muzzle. The breeds, husky to pug, call face directly, since
 * their ears, heads and muzzles have little in common. Parts are joined with +, and later ones are
 * painted over earlier ones.
 */
import { floppyEars, pointedEars } from '../ears.ts'
import { face, type Head } from '../face.ts'
import { blaze, locks, lowerFace, spots } from '../marks.ts'
import { muzzle } from '../muzzles.ts'
import { both, line, oval, shape } from '../shapes.ts'

/**
 * The helper fixes the eyes at y 100 and the muzzle at y 136, so marks can be placed against those
 * heights.
 */
interface Coat {
  background: string
  fur: string
  /**
   * Required, because it is used twice: for the lower face and for the muzzle, which thereby run
   * into one pale area.
   */
  light: string
  inside?: string
  /**
   * Spread over a width of 25, so each field can be set alone: the coyote gives height 56 and
   * keeps that width, while the fennec fox replaces it with 34.
   */
  ear?: { height?: number; width?: number; apart?: number }
  /**
   * Unlike ear, this replaces the default whole. The fennec fox therefore repeats chin 0.3, which
   * would otherwise be lost.
   */
  head?: Head
  /**
   * Added after the pale lower face and so painted over it.
   */
  marks?: string
}

/** Foxes, wolves and their like: pointed ears, light cheeks that meet at the nose. */
const fox = ({
  background,
  fur,
  light,
  inside = '#4a2f28',
  ear,
  head = { chin: 0.3, height: 50 },
  marks = '',
}: Coat) =>
  face({
    background,
    fur,
    head,
    behind: pointedEars(fur, inside, { width: 25, ...ear }),
    marks: lowerFace(light, { y: 134, rise: 34 }) + marks,
    front: muzzle(light, { y: 136, width: 19, height: 16, nose: 'big' }),
    eyes: { y: 100 },
  })

/**
 * A pale, tilted spot over each eye, at y 84, which is 16 above the eyes that the helper sets. The
 * husky uses it too, without the helper.
 */
const wolfBrow = (light: string) => both(oval(78, 84, 8, 5, light, -18))

/**
 * Pointed ears go in behind, but the floppy ones of the dalmatian, beagle and pug go in front, to
 * hang over the head. They come first there, so that the muzzle covers them where they meet; the
 * pug's dark eye patches lie between the two. The corgi's tongue follows its muzzle for the same
 * reason. The poodle's side curls are listed for one side and doubled by both, and they too come
 * before the muzzle.
 */
export const dogs = {
  fox: fox({ background: '#cfe8d9', fur: '#e8732c', light: '#fff3e3' }),
  'arctic-fox': fox({
    background: '#a9cfe4',
    fur: '#f4f7f9',
    light: '#ffffff',
    inside: '#c9d3db',
    ear: { height: 38, width: 22 },
  }),
  'fennec-fox': fox({
    background: '#f3cfa8',
    fur: '#f1d9ac',
    light: '#fffaf0',
    inside: '#f0b6a4',
    ear: { height: 60, width: 34, apart: 50 },
    head: { width: 48, height: 44, y: 114, chin: 0.3 },
  }),
  wolf: fox({
    background: '#d9dcec',
    fur: '#7d8590',
    light: '#eef0f2',
    inside: '#4d535c',
    marks: wolfBrow('#c8cdd4'),
  }),
  coyote: fox({
    background: '#f4dcae',
    fur: '#a98a68',
    light: '#f3e8d8',
    inside: '#d9a98a',
    ear: { height: 56 },
    marks: wolfBrow('#dcc6a8'),
  }),
  jackal: fox({
    background: '#cfe0c0',
    fur: '#c68b4f',
    light: '#f8ecd8',
    inside: '#5b4030',
    ear: { height: 58, width: 22 },
    marks: shape('M70 40h60l-18 44h-24Z', '#4b4542'),
  }),
  dingo: fox({ background: '#bfe0e0', fur: '#dc9a4e', light: '#fff4e2', inside: '#f2c59a' }),
  husky: face({
    background: '#c4dcf0',
    fur: '#4f5766',
    behind: pointedEars('#4f5766', '#e9d6d2', { width: 24, height: 44 }),
    marks:
      lowerFace('#ffffff', { y: 104, rise: 26 }) +
      wolfBrow('#ffffff') +
      blaze('#ffffff', { width: 4, wider: 3, y: 64 }),
    front: muzzle('#ffffff', { y: 132, nose: 'big', width: 24 }),
    eyes: { colour: '#2f6fa8' },
  }),
  corgi: face({
    background: '#f9dfe0',
    fur: '#e59a4f',
    head: { chin: 0.5 },
    behind: pointedEars('#e59a4f', '#f7c9b2', { height: 52, width: 28, apart: 44 }),
    marks: lowerFace('#fffaf2', { y: 126, rise: 12 }) + blaze('#fffaf2', { width: 7, wider: 3.4 }),
    front: muzzle('#fffaf2', { nose: 'big', width: 24 }) + shape('M93 142h14v9q-7 9 -14 0Z', '#f08a86'),
  }),
  poodle: face({
    background: '#d8eadf',
    fur: '#f3dcc6',
    head: { width: 46, height: 48, y: 112 },
    behind: locks('#e6c4a6', { reach: 30, size: 26, count: 8, y: 66 }),
    front:
      both(
        [
          [46, 98],
          [40, 116],
          [44, 134],
        ]
          .map(([x = 0, y = 0]) => oval(x, y, 19, 18, '#e6c4a6'))
          .join(''),
      ) + muzzle('#fbeee0', { y: 134, nose: 'big', width: 22, height: 17 }),
    eyes: { y: 108, apart: 21 },
  }),
  dalmatian: face({
    background: '#f3c9c0',
    fur: '#fbf9f5',
    marks: spots('#34302f', [
      [66, 76, 9],
      [126, 68, 7],
      [146, 102, 8],
      [58, 134, 6],
      [138, 138, 7],
      [104, 64, 5],
      [92, 88, 4],
    ]),
    front: floppyEars('#34302f', { length: 32, width: 15 }) + muzzle('#fbf9f5', { y: 131, nose: 'big' }),
  }),
  beagle: face({
    background: '#dbe7bb',
    fur: '#c9803f',
    marks: blaze('#fffaf2', { width: 9, wider: 3.6 }),
    front:
      floppyEars('#8a4b20', { length: 42, width: 18, y: 112 }) + muzzle('#fffaf2', { y: 132, nose: 'big' }),
    eyes: { size: 9 },
  }),
  'shiba-inu': face({
    background: '#f6d6c4',
    fur: '#e08f47',
    head: { chin: 0.72, width: 60 },
    behind: pointedEars('#e08f47', '#fdeedd', { height: 36, width: 22 }),
    marks: lowerFace('#fdeedd', { y: 112, rise: 2 }) + both(oval(78, 86, 7, 4.5, '#fdeedd', -16)),
    front: muzzle('#fdeedd', { nose: 'big', width: 22, height: 17 }),
    eyes: { size: 7 },
  }),
  pug: face({
    background: '#cfd9ee',
    fur: '#e6c79c',
    head: { width: 60, chin: 0.85 },
    marks: line('M84 74q16 8 32 0M88 84q12 6 24 0', '#c9a576', 4),
    front:
      floppyEars('#3c332f', { length: 20, width: 15, turn: 30, y: 76, apart: 52 }) +
      both(oval(74, 102, 17, 17, '#5a4b43')) +
      muzzle('#3c332f', {
        y: 128,
        width: 30,
        height: 21,
        nose: 'big',
        noseColour: '#1f1a18',
        mouth: '#1f1a18',
      }),
    eyes: { size: 10, apart: 26, colour: '#1f1a18' },
  }),
}
