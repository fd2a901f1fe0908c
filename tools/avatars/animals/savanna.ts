/*
 * Draws large grazing animals of plain, forest and cold country, mostly horned, tusked or trunked.
 * Six of them go through one template that fixes the ears, muzzle and eyes and leaves coat, horns
 * and marks to the caller; the rest call face directly with layers of their own. Small helpers
 * hold the longer drawings, namely a trunk, a set of patches and a set of stripes. The template,
 * its default head and these helpers come first because the exported object calls them while the
 * module loads.
 */
import { longEars, roundEars, sideEars } from '../ears.ts'
import { face, type Head } from '../face.ts'
import { antlers, bentHorns, knobs, moosePalms } from '../horns.ts'
import { blaze, locks, spots, tuft } from '../marks.ts'
import { longMuzzle, muzzle, tusks } from '../muzzles.ts'
import { both, line, oval, shape } from '../shapes.ts'

/**
 * The head that the template falls back on. The template's muzzle at y 142 and eyes at y 106 are
 * placed to suit it and do not move when a different head is given, so check them against any new
 * shape. The Head annotation makes the compiler report a misspelled or missing field here and not
 * at a distant call.
 */
const slender: Head = { width: 41, height: 52, y: 110, chin: 0.45 }

/**
 * The input of the deer template. Optional fields fall back one by one, so a caller names just
 * what sets its animal apart.
 */
interface Coat {
  background: string
  fur: string
  /**
   * Colours the muzzle and nothing else; pale marks such as the deer's spots have to be coloured
   * separately.
   */
  light?: string
  inside?: string
  /**
   * A finished drawing, not options. It is required because horns are what tells these animals
   * apart, and it is placed before the ears, so the ears overlap the base of the horns.
   */
  horns: string
  /**
   * Defaults to an empty string, which adds nothing to the face.
   */
  marks?: string
  head?: Head
  nose?: string
}

/** Deer and antelopes: a slender face between leaf-shaped ears, and horns that tell them apart. */
const deer = ({
  background,
  fur,
  light = '#fbeedd',
  inside = '#f0c6ac',
  horns,
  marks = '',
  head = slender,
  nose,
}: Coat) =>
  face({
    background,
    fur,
    head,
    behind: horns + sideEars(fur, inside, { y: 86, apart: 56, length: 25, width: 12, turn: 22 }),
    marks,
    front: muzzle(light, { y: 142, width: 20, height: 17, nose: 'big', noseColour: nose }),
    eyes: { apart: 25, y: 106, size: 9 },
  })

/**
 * Shared by the elephant and the mammoth. Both pass their own fur as colour, so the top of the
 * trunk melts into the head, and both add it after the tusks, so it covers the tusks' inner ends.
 * The outline starts between the eyes, near y 112, and turns left at the tip around y 184. The
 * three wrinkles at y 132, 144 and 156 are 18, 18 and 15 wide, and they follow the fill because
 * they would vanish beneath it.
 */
const trunk = (colour: string, shade: string) =>
  shape(
    'M82 112Q100 100 118 112Q122 146 114 168Q108 186 88 184Q78 182 80 174Q94 176 94 160Q92 136 82 112Z',
    colour,
  ) + line('M90 132h18M91 144h18M92 156h15', shade, 3)

/**
 * Each triple is x, y and size, in absolute coordinates. The large patches are deliberately
 * uneven, for instance 70, 84 at size 10 against 128, 80 at size 11, so the coat does not look
 * mirrored; the two small ones at x 84 and 116 do sit evenly about 100. None of them follows the
 * giraffe's head if that is moved.
 */
const patches = (colour: string) =>
  spots(colour, [
    [70, 84, 10],
    [128, 80, 11],
    [62, 110, 8],
    [138, 108, 9],
    [100, 72, 8],
    [84, 100, 5],
    [116, 100, 5],
  ])

/**
 * The three forehead stripes already balance about x = 100, the outer two running from 92 to 95
 * and from 108 to 105, so they stay outside both. The four cheek stripes are written for one side,
 * between x 48 and 78, and go through both.
 */
const stripes = (colour: string) =>
  line('M92 56l3 22M108 56l-3 22M100 54v30', colour, 6) +
  both(line('M50 84l20 8M48 100l18 4M52 118l18 -2M66 66l12 14', colour, 6))

/**
 * Inside this object the key deer and the function deer are separate things, so the call after the
 * key still reaches the template. Order within a sum decides what shows: the ibex's ridges follow
 * its horns, the rhinoceros's horns follow its broad muzzle, and the mammoth's tuft comes last,
 * over tusks and trunk. The tapir's pale saddle has straight sides down to y 70 and a lower edge
 * that sags to y 81 at x = 100, halfway to the control point at 92.
 */
export const savanna = {
  deer: deer({
    background: '#cfe7cf',
    fur: '#c0793f',
    horns: antlers('#7a5030'),
    marks: spots('#fbeedd', [
      [86, 74, 4],
      [114, 74, 4],
      [100, 66, 4],
      [78, 86, 3],
      [122, 86, 3],
    ]),
  }),
  reindeer: deer({
    background: '#bcd4ec',
    fur: '#8a6d58',
    light: '#f1eae0',
    horns: antlers('#e3cfae', 10),
    nose: '#d8443c',
  }),
  moose: face({
    background: '#d5e4b5',
    fur: '#7a5236',
    head: { width: 40, height: 56, y: 112, chin: 0.9 },
    behind:
      moosePalms('#c9a678') +
      sideEars('#7a5236', '#a97c5a', { y: 84, apart: 52, length: 20, width: 9, turn: -20 }),
    front: longMuzzle('#96694a', { y: 144, width: 36, height: 27, nostrils: '#3d2716', mouth: '#3d2716' }),
    eyes: { apart: 24, y: 100 },
  }),
  antelope: deer({
    background: '#f8dfb0',
    fur: '#cf9552',
    horns: bentHorns('#5b4030', { height: 46, lean: 10, width: 9 }),
    marks: both(line('M74 92Q72 120 84 138', '#7a5030', 6)),
  }),
  gazelle: deer({
    background: '#c8e6e4',
    fur: '#e0a767',
    horns: bentHorns('#3f322b', { height: 40, lean: -4, width: 8 }),
    marks: blaze('#fffaf2', { width: 5, wider: 1.5 }) + both(line('M70 112Q78 128 82 144', '#3f322b', 7)),
  }),
  oryx: deer({
    background: '#f6d2c0',
    fur: '#efe8dc',
    light: '#ffffff',
    horns: bentHorns('#3a302b', { height: 62, lean: 6, width: 8 }),
    marks:
      both(shape('M84 84Q66 90 66 132L80 134Q80 104 90 92Z', '#3a302b')) +
      shape('M86 50h28l-6 40h-16Z', '#3a302b'),
  }),
  ibex: deer({
    background: '#dcd9ee',
    fur: '#a3866a',
    horns:
      bentHorns('#6b5846', { height: 48, lean: 30, width: 17 }) +
      both(line('M68 46l-10 6M62 32l-11 4M76 54l-8 8', '#8f7a63', 4)),
  }),
  zebra: face({
    background: '#cfe6bf',
    fur: '#fbf9f5',
    head: { width: 43, height: 55, y: 108, chin: 0.65 },
    behind:
      sideEars('#fbf9f5', '#3a3634', { turn: 62, y: 58, apart: 34, length: 23, width: 11 }) +
      shape('M86 66Q84 30 100 24Q116 30 114 66Z', '#3a3634'),
    marks: stripes('#3a3634'),
    front: longMuzzle('#4a4543', { y: 148, width: 29, height: 20, nostrils: '#1d1a19', mouth: '#1d1a19' }),
    eyes: { apart: 27, y: 100 },
  }),
  giraffe: face({
    background: '#bfe0ef',
    fur: '#f3c66a',
    head: { width: 42, height: 52, y: 108, chin: 0.6 },
    behind:
      knobs('#e0ac4c', '#7a4b25') +
      sideEars('#f3c66a', '#e8a98a', { y: 80, apart: 54, length: 22, width: 10 }),
    marks: patches('#b8742f'),
    front: longMuzzle('#fbe6bd', { y: 144, width: 31, height: 22, nostrils: '#8a5a28', mouth: '#8a5a28' }),
    eyes: { apart: 28, y: 102 },
  }),
  okapi: face({
    background: '#f4d8e0',
    fur: '#6b3b2c',
    head: { width: 42, height: 52, y: 108, chin: 0.6 },
    behind:
      knobs('#6b3b2c', '#3a2019', { apart: 14, y: 42, size: 6, width: 7 }) +
      sideEars('#6b3b2c', '#c99a88', { y: 80, apart: 58, length: 26, width: 14 }),
    marks: both(shape('M44 96Q70 104 78 150H40Z', '#e9dfd2')),
    front: longMuzzle('#3a2019', { y: 146, width: 28, height: 20, nostrils: '#120a07', mouth: '#9a7a6a' }),
    eyes: { apart: 26, y: 98, white: '#a8735f' },
  }),
  elephant: face({
    background: '#f6ddc4',
    fur: '#9aa6b5',
    head: { width: 46, height: 46, y: 96 },
    behind: both(
      shape('M72 62Q30 34 12 66Q2 106 30 130Q56 140 74 116Z', '#8693a4') +
        shape('M66 74Q36 54 24 76Q18 104 38 118Q56 122 68 106Z', '#e3b6b4'),
    ),
    front: tusks(124, 18) + trunk('#9aa6b5', '#7d8a9b'),
    eyes: { apart: 27, y: 92 },
  }),
  rhinoceros: face({
    background: '#d3e6b9',
    fur: '#8f9299',
    head: { width: 50, height: 54, y: 108, chin: 0.8 },
    behind: longEars('#8f9299', '#c9b3b3', { length: 19, width: 11, turn: -24, apart: 36, y: 54 }),
    front:
      oval(100, 140, 36, 24, '#a3a6ad') +
      shape('M84 136Q98 116 100 78Q112 116 116 136Z', '#ece3d2') +
      shape('M92 92Q99 82 100 66Q106 82 108 92Z', '#ece3d2') +
      both(oval(78, 140, 4, 5, '#55585f')) +
      line('M84 154q16 8 32 0', '#55585f', 3.5),
    eyes: { apart: 34, y: 104, size: 7 },
  }),
  hippopotamus: face({
    background: '#bfe3e6',
    fur: '#a08ba6',
    head: { width: 52, height: 50, y: 104, chin: 0.9 },
    behind: roundEars('#a08ba6', '#e3b0b8', { size: 12, apart: 38, y: 58 }),
    front:
      oval(100, 138, 54, 30, '#b7a3bc') +
      both(oval(80, 122, 5, 6, '#6b5872') + shape('M76 152h11v10q-5 5 -11 0Z', '#ffffff')) +
      line('M64 146Q100 166 136 146', '#6b5872', 4),
    eyes: { apart: 26, y: 92 },
  }),
  tapir: face({
    background: '#f1e3b0',
    fur: '#4a4a52',
    head: { width: 46, height: 48, y: 100 },
    behind: roundEars('#4a4a52', '#e9e6e0', { size: 14, apart: 38, y: 62 }),
    marks: shape('M30 30H170V70Q100 92 30 70Z', '#e9e6e0'),
    front:
      shape('M82 108Q100 96 118 108Q118 140 110 160q-10 8 -20 0Q82 140 82 108Z', '#5d5d66') +
      both(oval(95, 156, 2.6, 3.6, '#24242a')),
    eyes: { apart: 26, y: 102, white: '#8a8a94', size: 7 },
  }),
  warthog: face({
    background: '#f5d0ba',
    fur: '#a07a63',
    head: { width: 46, height: 56, y: 108, chin: 0.9 },
    behind:
      longEars('#8a6550', '#c9a08c', { length: 18, width: 10, turn: -40, apart: 44, y: 62 }) +
      locks('#6d3f22', { reach: 10, size: 14, count: 5, y: 52 }),
    front:
      oval(100, 146, 28, 17, '#b8917a') +
      both(oval(90, 146, 4, 6, '#5b3d2e')) +
      both(shape('M70 150Q46 150 48 122Q58 138 76 138Z', '#fffaf0') + oval(58, 120, 6, 5, '#8a6550')),
    eyes: { apart: 24, y: 94, size: 7 },
  }),
  mammoth: face({
    background: '#c3d8ee',
    fur: '#8a5230',
    head: { width: 50, height: 48, y: 98 },
    behind: both(oval(46, 104, 20, 30, '#6f3f22', 12)),
    front:
      both(line('M78 124Q52 160 30 146Q20 138 24 126', '#fff6e4', 11)) +
      trunk('#8a5230', '#6f3f22') +
      tuft('#5b3019', { y: 62, size: 1.5 }),
    eyes: { apart: 26, y: 98, white: '#b27a52' },
  }),
}
