/*
 * Draws monkeys, apes and their relatives in two ways. Four of them share a template that turns a
 * few colours and optional extras into a complete face with bare skin around the eyes and mouth.
 * The others call face directly, because their muzzles, eye patches or eyes differ too much for
 * that template. Both ways give the same kind of result, collected once at load in a single
 * exported object.
 */
import { eyeRings } from '../beaks.ts'
import { pointedEars, roundEars } from '../ears.ts'
import { face } from '../face.ts'
import { eyePatches, tuft } from '../marks.ts'
import { grin, muzzle } from '../muzzles.ts'
import { both, line, oval, shape } from '../shapes.ts'

/**
 * What one animal may vary in the shared template; eye position, nose and grin are fixed there.
 */
interface Look {
  background: string
  fur: string
  /**
   * Colours the two ovals around the eyes and the one around the mouth, and also the inside of the
   * ears, so the bare parts match.
   */
  skin: string
  /**
   * Replaces the default of size 18, apart 60 and y 102 as a whole; the two are not merged. Giving
   * just a size would leave apart and y to roundEars.
   */
  ear?: { size?: number; apart?: number; y?: number }
  /**
   * Drawn after the skin ovals, so it lies on top of them, like the gorilla's brow line.
   */
  extra?: string
  /**
   * Added after the nostrils and the grin; the monkey and the orangutan put a tuft of hair here.
   */
  front?: string
  /**
   * Has no default: when left out, undefined is handed on to face as the eye colour.
   */
  eyeColour?: string
}

/** A bare face shaped like a heart, in fur. */
const ape = ({
  background,
  fur,
  skin,
  ear = { size: 18, apart: 60, y: 102 },
  extra = '',
  front = '',
  eyeColour,
}: Look) =>
  face({
    background,
    fur,
    behind: roundEars(fur, skin, ear),
    marks: both(oval(80, 102, 26, 25, skin)) + oval(100, 132, 38, 27, skin) + extra,
    front: both(oval(95, 118, 2.4, 3.2, '#2e2723', 20)) + grin(134, 15) + front,
    eyes: { apart: 20, y: 102, colour: eyeColour },
  })

/**
 * The lemur and the tarsier pass drawn eyes, with the dark pupils added after the coloured rings
 * so that they stay visible. The marmoset builds its ear tufts from five ovals: steps 0 to 4 give
 * y 76, 88, 100, 112 and 124, x alternating between 48 and 40, and turns from -30 to 30 in steps
 * of 15, which fans them out.
 */
export const primates = {
  monkey: ape({
    background: '#cfe7d2',
    fur: '#8a5a3a',
    skin: '#f3cfa6',
    front: tuft('#8a5a3a', { y: 56, size: 0.7 }),
  }),
  gorilla: ape({
    background: '#cde0b8',
    fur: '#3a3a42',
    skin: '#6a6870',
    ear: { size: 10, apart: 58, y: 100 },
    extra: line('M74 84q26 -12 52 0', '#2d2d34', 8),
  }),
  chimpanzee: ape({
    background: '#f6dcb8',
    fur: '#3b2c27',
    skin: '#d9a582',
    ear: { size: 22, apart: 62, y: 100 },
  }),
  orangutan: ape({
    background: '#bfe0d4',
    fur: '#d2642a',
    skin: '#8a6152',
    ear: { size: 8, apart: 56, y: 104 },
    front: tuft('#d2642a', { y: 54, size: 1 }),
  }),
  baboon: face({
    background: '#f3e2ab',
    fur: '#a39271',
    behind:
      both(oval(46, 104, 26, 38, '#8f7f60', 10)) +
      roundEars('#a39271', '#7a6a55', { size: 11, apart: 50, y: 76 }),
    marks: line('M70 88q30 -14 60 0', '#7d6d50', 8),
    front: muzzle('#4f443e', {
      y: 134,
      width: 26,
      height: 25,
      nose: 'big',
      noseColour: '#2a2320',
      mouth: '#2a2320',
    }),
    eyes: { apart: 20, y: 100 },
  }),
  mandrill: face({
    background: '#cfe4d8',
    fur: '#6d6a4a',
    behind: both(oval(48, 118, 24, 30, '#e0b04a', 12)),
    marks:
      both(
        shape('M92 96Q72 110 74 148Q88 158 96 146Z', '#4f8fd0') + line('M88 106Q80 122 84 142', '#2f68a8', 3),
      ) + line('M72 88q28 -12 56 0', '#4d4b34', 7),
    front:
      shape('M94 92h12l6 36q-12 16 -24 0Z', '#d8403a') + both(oval(95, 132, 3, 4, '#7a1f1c')) + grin(148, 10),
    eyes: { apart: 21, y: 98, colour: '#3a2412' },
  }),
  lemur: face({
    background: '#f4d3da',
    fur: '#d9dadd',
    head: { width: 48, height: 46, y: 108, chin: 0.4 },
    behind: both(oval(52, 70, 16, 19, '#f7f6f3', -30)),
    marks:
      eyePatches('#2f2d33', { apart: 24, y: 102, width: 16, height: 18 }) +
      tuft('#5a585f', { y: 58, size: 0.9 }),
    front: muzzle('#f7f6f3', { y: 134, width: 16, height: 15, nose: 'big' }),
    eyes: eyeRings('#f2a93a', { apart: 23, y: 102, size: 10 }) + both(oval(77, 102, 4.5, 5.5, '#1d1a1a')),
  }),
  loris: face({
    background: '#cfd4ea',
    fur: '#c9a57c',
    head: { width: 54, height: 46, y: 108, chin: 0.6 },
    behind: roundEars('#c9a57c', '#8a6548', { size: 11, apart: 48, y: 76 }),
    marks:
      eyePatches('#6b452c', { apart: 26, y: 102, width: 20, height: 24, turn: 14 }) +
      line('M100 60v50', '#f3e2cc', 9),
    front: muzzle('#f3e2cc', { y: 132, width: 14, height: 11 }),
    eyes: { size: 13, apart: 25, y: 102 },
  }),
  tarsier: face({
    background: '#dfe6b6',
    fur: '#ab8660',
    head: { width: 56, height: 44, y: 108, chin: 0.5 },
    behind: pointedEars('#ab8660', '#e8bda0', { height: 24, width: 22, apart: 46 }),
    front: muzzle('#d9bb98', { y: 136, width: 15, height: 10 }),
    eyes:
      eyeRings('#e08b2c', { apart: 27, y: 102, size: 23 }) +
      both(oval(73, 102, 8, 10, '#1d1a1a') + oval(70, 97, 3, 3, '#ffffff')),
    blush: false,
  }),
  marmoset: face({
    background: '#f8dfc7',
    fur: '#8a7568',
    head: { width: 46, height: 46, y: 110, chin: 0.5 },
    behind: both(
      [0, 1, 2, 3, 4]
        .map((step) => oval(48 - (step % 2) * 8, 76 + step * 12, 15, 9, '#ffffff', -30 + step * 15))
        .join(''),
    ),
    marks: both(oval(84, 106, 22, 20, '#f0d9c2')) + oval(100, 132, 26, 20, '#f0d9c2'),
    front: muzzle('#f7e8d8', { y: 134, width: 15, height: 11 }),
    eyes: { apart: 19, y: 106 },
  }),
}
