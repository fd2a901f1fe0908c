/*
 * Builds the faces of bears and smaller hunters as finished strings of SVG, once, when the module
 * loads. Most animals pass a Coat to one helper, which fills in colours, adds round ears and a
 * big-nosed muzzle and hands the parts to face. The red panda, otter and coati call face
 * themselves, because they need pointed ears, whiskers or a long muzzle. Parts are joined with +,
 * and what comes later in a string is painted over what comes before, so the order of the terms is
 * part of the drawing.
 */
import { pointedEars, roundEars } from '../ears.ts'
import { face, type Head } from '../face.ts'
import { blaze, eyePatches, lowerFace, mask, spots } from '../marks.ts'
import { longMuzzle, muzzle, whiskers } from '../muzzles.ts'
import { both, line, oval, shape } from '../shapes.ts'

/**
 * Only background and fur are required; the helper has a default for the other colours except
 * white, which it passes on even when it is undefined.
 */
interface Coat {
  background: string
  fur: string
  /**
   * Falls back to the fur, so only an animal with ears of another colour, such as the panda, sets
   * it.
   */
  ears?: string
  inside?: string
  /**
   * Colours the muzzle alone. A light lower face or a stripe has to be drawn in marks, in a colour
   * that fits this one.
   */
  light?: string
  /** Around dark eyes in dark fur. */
  white?: string
  marks?: string
  /**
   * Handed to roundEars untouched, so a field left out here takes that function's own default.
   */
  ear?: { size?: number; apart?: number; y?: number }
  head?: Head
  /**
   * Sets the place and size of the whole muzzle, not just of the nose. It is spread over width 24
   * and height 19, so the panda's 20 by 16 replaces both, and a lone y would keep them.
   */
  nose?: { y?: number; width?: number; height?: number }
}

/** Small round ears and a big nose: bears, and all those smaller hunters. */
const bear = ({
  background,
  fur,
  ears = fur,
  inside = '#d9a98a',
  light = '#f0dcc4',
  marks = '',
  ear,
  head,
  nose,
  white,
}: Coat) =>
  face({
    background,
    fur,
    head,
    behind: roundEars(ears, inside, ear),
    marks,
    front: muzzle(light, { nose: 'big', width: 24, height: 19, ...nose }),
    eyes: { white },
  })

/**
 * Shared by the skunk, weasel and stoat; the mongoose spreads it and lowers chin to 0.3. A change
 * here alters all four faces.
 */
const slim: Head = { width: 48, height: 46, y: 110, chin: 0.45 }
/**
 * Ears for the badger, skunk, weasel and stoat.
 */
const low = { size: 13, apart: 40, y: 72 }

/**
 * The keys end up in one map with the other groups, where a later group replaces an earlier one
 * with the same key, so a name must be unique across them. Some marks rely on being painted last:
 * the raccoon's blaze has the colour of its fur and so parts the mask in two, and the wolverine's
 * last shape cuts its fur colour back out of the pale band. The dark faces of the honey badger,
 * skunk and wolverine set white to the same colour as light.
 */
export const bears = {
  bear: bear({ background: '#d7e7c4', fur: '#9a6238' }),
  'polar-bear': bear({
    background: '#a8d2ea',
    fur: '#f7f8f6',
    inside: '#c9d6df',
    light: '#ffffff',
    ear: { size: 16, apart: 42 },
  }),
  panda: bear({
    background: '#cfe8d6',
    fur: '#fbf8f3',
    ears: '#33302f',
    inside: '#33302f',
    light: '#fbf8f3',
    head: { width: 60 },
    marks: eyePatches('#33302f'),
    nose: { width: 20, height: 16 },
  }),
  'red-panda': face({
    background: '#cce5de',
    fur: '#c4562a',
    head: { width: 58, height: 48, y: 110, chin: 0.7 },
    behind: pointedEars('#fff3e6', '#8c3517', { height: 34, width: 24, apart: 44 }),
    marks: both(
      oval(74, 84, 11, 7, '#fff3e6', -20) +
        oval(52, 124, 18, 14, '#fff3e6', 20) +
        line('M76 110Q70 132 62 146', '#8c3517', 9),
    ),
    front: muzzle('#fff3e6', { nose: 'big', width: 21, height: 17 }),
  }),
  raccoon: bear({
    background: '#d8d4ee',
    fur: '#9d9a9b',
    inside: '#efecea',
    light: '#f4f1ec',
    head: { chin: 0.5 },
    marks:
      lowerFace('#f4f1ec', { y: 120, rise: 40 }) +
      mask('#47434a') +
      blaze('#9d9a9b', { width: 8, wider: 1, end: 118 }),
  }),
  badger: bear({
    background: '#d3e5b9',
    fur: '#fbf9f4',
    inside: '#fbf9f4',
    light: '#fbf9f4',
    head: { width: 52, chin: 0.4 },
    marks: both(shape('M84 50Q76 96 84 142Q60 140 56 110Q58 74 66 50Z', '#3b3735')),
    ear: low,
  }),
  'honey-badger': bear({
    background: '#fbe3a6',
    fur: '#33302f',
    inside: '#5b5552',
    light: '#5b5552',
    white: '#5b5552',
    marks: shape('M30 40H170V84Q136 98 100 92Q64 98 30 84Z', '#e9e6df'),
    ear: { size: 8, apart: 54, y: 84 },
  }),
  skunk: bear({
    background: '#f0d0dc',
    fur: '#2f2c33',
    inside: '#5a5560',
    light: '#5a5560',
    white: '#5a5560',
    head: slim,
    marks: blaze('#fbf9f4', { width: 9, wider: 0.5, end: 112 }),
    ear: low,
  }),
  otter: face({
    background: '#b8dde0',
    fur: '#8b6146',
    head: { width: 58, height: 48, y: 110, chin: 0.8 },
    behind: roundEars('#6f4a34', '#a67a5c', { size: 10, apart: 52, y: 82 }),
    marks: lowerFace('#e9d3b8', { y: 120, rise: 4 }),
    front: muzzle('#f5e6d2', { nose: 'big', width: 27, height: 19 }) + whiskers('#fffaf2'),
    eyes: { size: 7 },
  }),
  weasel: bear({
    background: '#cbe0f2',
    fur: '#b3713c',
    head: slim,
    marks: lowerFace('#fffaf0', { y: 130, rise: 2 }),
    light: '#fffaf0',
    ear: low,
    nose: { y: 132, width: 18, height: 14 },
  }),
  stoat: bear({
    background: '#c3c7e6',
    fur: '#fdfcf9',
    inside: '#e9c9c0',
    light: '#ffffff',
    head: slim,
    ear: low,
    nose: { y: 132, width: 18, height: 14 },
  }),
  mongoose: bear({
    background: '#f4d9b8',
    fur: '#97815f',
    head: { ...slim, chin: 0.3 },
    marks: spots('#b9a27c', [
      [80, 74, 4],
      [120, 74, 4],
      [100, 66, 4],
      [64, 92, 4],
      [136, 92, 4],
      [100, 84, 3],
    ]),
    light: '#c4ae88',
    ear: { size: 13, apart: 46, y: 84 },
    nose: { y: 134, width: 17, height: 15 },
  }),
  meerkat: bear({
    background: '#f9e2c1',
    fur: '#d9b98c',
    inside: '#3f322b',
    head: { width: 46, height: 50, y: 110, chin: 0.35 },
    marks: eyePatches('#4a3a30', { apart: 22, y: 102, width: 12, height: 15 }),
    light: '#f6e8d2',
    ear: { size: 10, apart: 46, y: 92 },
    nose: { y: 136, width: 17, height: 16 },
  }),
  hyena: bear({
    background: '#dcd0b4',
    fur: '#b49a72',
    inside: '#5b4838',
    marks: spots('#6a5340', [
      [62, 84, 5],
      [140, 80, 6],
      [52, 108, 5],
      [148, 112, 5],
      [84, 66, 4],
      [120, 64, 5],
      [60, 134, 5],
      [142, 134, 4],
    ]),
    light: '#5b4838',
    ear: { size: 19, apart: 42, y: 62 },
  }),
  wolverine: bear({
    background: '#c6dccb',
    fur: '#4b3527',
    inside: '#8a6a50',
    marks:
      shape('M30 60H170V92Q130 72 100 84Q70 72 30 92Z', '#b08a64') +
      shape('M60 40h80v34q-40 8 -80 0Z', '#4b3527'),
    light: '#7a5a44',
    white: '#7a5a44',
    ear: { size: 13, apart: 46, y: 70 },
  }),
  coati: face({
    background: '#d4e3ec',
    fur: '#a8683a',
    head: { width: 48, height: 48, y: 104, chin: 0.35 },
    behind: roundEars('#a8683a', '#f0dcc4', { size: 13, apart: 40, y: 68 }),
    marks:
      eyePatches('#f7ead8', { apart: 23, y: 98, width: 13, height: 15 }) + line('M100 56v44', '#6d3f20', 12),
    front: longMuzzle('#6d3f20', { y: 140, width: 15, height: 24, nostrils: '#2a1a10', mouth: '#2a1a10' }),
    eyes: { y: 98, apart: 22 },
  }),
}
