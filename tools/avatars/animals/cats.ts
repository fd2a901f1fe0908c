/*
 * Builds the faces of wild cats as finished strings of SVG, once, when the module loads. The
 * tiger, leopard and their like pass a Coat to one helper that fixes the head, round ears, muzzle
 * and whiskers, so they differ in colours and marks alone. The lion, lynx, ocelot and caracal call
 * face directly, for a mane, tufted ears or other proportions. Stripes and rosettes are functions
 * of colour, so that two cats can share one pattern.
 */
import { earTufts, pointedEars, roundEars } from '../ears.ts'
import { face } from '../face.ts'
import { cheekStripes, foreheadStripes, freckles, locks, lowerFace, spots } from '../marks.ts'
import { muzzle, whiskers } from '../muzzles.ts'
import { both, line, oval } from '../shapes.ts'

/**
 * Head and ear sizes are not among the fields: a cat that needs others has to call face itself.
 */
interface Coat {
  background: string
  /**
   * Also fills the inside of the ears, while ear colours their outside.
   */
  fur: string
  /**
   * Colours the muzzle. The panther must set it, or it would get the cream default on dark fur.
   */
  light?: string
  /** Tips of the ears. */
  ear?: string
  marks?: string
  behind?: string
  /**
   * Left out, the eyes are passed as undefined and keep the defaults of face.
   */
  eye?: string
}

/** The big cats: round ears and a broad muzzle. */
const bigCat = ({
  background,
  fur,
  light = '#fff3e0',
  ear = '#3a2c25',
  marks = '',
  behind = '',
  eye,
}: Coat) =>
  face({
    background,
    fur,
    head: { width: 58, height: 52 },
    behind: behind + roundEars(ear, fur, { size: 17, apart: 42, y: 66 }),
    marks,
    front: muzzle(light, { width: 29, height: 21, noseColour: '#c96a5f' }) + whiskers('#ffffff'),
    eyes: eye ? { colour: eye } : undefined,
  })

/**
 * The tiger adds these after its pale lower face, so that the stripes stay visible on it.
 */
const stripes = (colour: string) =>
  foreheadStripes(colour, 7) +
  cheekStripes(colour, 7) +
  both(line('M62 72q10 -2 14 8M42 134l15 -6', colour, 6))

/**
 * Each rosette is an oval with a smaller one on top, set 1 to the right so that the rim is uneven.
 * For [58, 80, 7] the outer one is 7 by 6.3 at x 58 and the inner one 3.15 by 2.8 at x 59. The
 * zeros are defaults for the type checker; each row has all three numbers. The join with an empty
 * string keeps commas out of the markup.
 */
const rosettes = (colour: string, middle: string) =>
  both(
    [
      [58, 80, 7],
      [76, 68, 6],
      [48, 102, 6],
      [54, 134, 6],
      [92, 62, 5],
      [90, 82, 4],
    ]
      .map(
        ([x = 0, y = 0, size = 0]) =>
          oval(x, y, size, size * 0.9, colour) + oval(x + 1, y, size * 0.45, size * 0.4, middle),
      )
      .join(''),
  )

/**
 * In behind, the lion's mane comes before its ears and the tufts of the lynx and caracal come
 * before theirs, so the ears cover the roots. The jaguar's two extra spots sit at x 100, on the
 * middle line, and are therefore kept out of the paired rosettes.
 */
export const cats = {
  lion: face({
    background: '#cde6ee',
    fur: '#f0b95c',
    head: { width: 50, height: 46, y: 110 },
    behind:
      locks('#b5651f', { reach: 50, size: 25, count: 14 }) +
      roundEars('#d98f35', '#f7d9a0', { size: 13, apart: 38, y: 70 }),
    front: muzzle('#fff1d6', { y: 130, width: 27, height: 19, nose: 'big', noseColour: '#7a3f22' }),
    eyes: { y: 106, apart: 22 },
  }),
  tiger: bigCat({
    background: '#cfe7c8',
    fur: '#f08a2c',
    marks: lowerFace('#fff6e8', { y: 132, rise: 4 }) + stripes('#3a2c25'),
  }),
  'white-tiger': bigCat({
    background: '#b9cdea',
    fur: '#f6f4f1',
    light: '#ffffff',
    marks: stripes('#54505a'),
    ear: '#54505a',
    eye: '#3c7fb3',
  }),
  leopard: bigCat({ background: '#f7e0b4', fur: '#eda93f', marks: rosettes('#5e3717', '#c9802a') }),
  'snow-leopard': bigCat({
    background: '#cdd3ea',
    fur: '#dfe1e4',
    light: '#ffffff',
    ear: '#8b8f97',
    marks: rosettes('#6d7079', '#b9bcc4'),
    eye: '#4f7d70',
  }),
  cheetah: bigCat({
    background: '#cfe6d8',
    fur: '#f2c069',
    marks: freckles('#3a2c25', 3.6) + both(line('M82 108Q84 126 74 140', '#3a2c25', 5)),
  }),
  jaguar: bigCat({
    background: '#dfe9b4',
    fur: '#d98a2b',
    marks:
      rosettes('#2f211a', '#a35f17') +
      spots('#2f211a', [
        [100, 74, 4],
        [100, 90, 3],
      ]),
  }),
  panther: bigCat({
    background: '#d8c8ea',
    fur: '#35313d',
    light: '#4b4655',
    ear: '#26232d',
    eye: '#e6c04a',
  }),
  puma: bigCat({
    background: '#c2e0e6',
    fur: '#cf9b6d',
    ear: '#8a5f40',
    marks: lowerFace('#f8ead9', { y: 136, rise: 6 }),
  }),
  lynx: face({
    background: '#e3dcc4',
    fur: '#c4a07b',
    behind:
      earTufts('#2f2824', { y: 38 }) +
      pointedEars('#c4a07b', '#5b4738', { height: 46, width: 22 }) +
      both(oval(48, 136, 18, 20, '#f3e8d8', 24)),
    marks: freckles('#8a6848', 3) + lowerFace('#f3e8d8', { y: 136, rise: 6 }),
    front: muzzle('#fffaf2', { noseColour: '#c9706a' }) + whiskers('#ffffff'),
    eyes: { colour: '#5c6b2c' },
  }),
  ocelot: face({
    background: '#f3cfc6',
    fur: '#e6b066',
    behind: roundEars('#4a352a', '#fff3e0', { size: 17, apart: 42, y: 66 }),
    marks:
      foreheadStripes('#4a352a', 5) +
      both(line('M44 96q12 2 20 -6M42 116q10 4 18 0M48 134q8 2 14 -4', '#4a352a', 6)),
    front: muzzle('#fff6e8', { noseColour: '#d97f78' }) + whiskers('#ffffff'),
    eyes: { size: 10 },
  }),
  caracal: face({
    background: '#d5e2f0',
    fur: '#cd7f45',
    behind:
      earTufts('#2b2422', { apart: 62, y: 26 }) +
      pointedEars('#2b2422', '#cd7f45', { height: 56, width: 20, apart: 44 }),
    marks: lowerFace('#fbeedd', { y: 138, rise: 6 }) + both(oval(82, 88, 6, 4, '#fbeedd', -20)),
    front: muzzle('#fffaf2', { noseColour: '#8a4a3a' }) + whiskers('#ffffff'),
    eyes: { colour: '#6b5a1e' },
  }),
}
