/*
 * Draws small furry animals, each through one call to face that takes a background, a fur colour
 * and layers of drawing. Ears, spikes or a tail usually go in as behind, stripes and pale areas as
 * marks, and muzzle, teeth and whiskers as front. Where an animal leaves out head or eyes, the
 * choice is left to face; the cat gives neither. Three colours and a tail drawing are declared
 * first, because the exported object uses them while the module loads.
 */
import { floppyEars, longEars, pointedEars, roundEars } from '../ears.ts'
import { face } from '../face.ts'
import { blaze, cheekStripes, foreheadStripes, lowerFace, mask, spikes, tuft } from '../marks.ts'
import { muzzle, teeth, whiskers } from '../muzzles.ts'
import { both, line, oval, shape } from '../shapes.ts'

/**
 * The inner ear colour of the cat, rabbit, hamster, mouse, sugar glider and dormouse, passed as
 * the second argument of their ear helpers. The rat uses it for its nose instead, its ears having
 * a duller tone of their own, so a change here alters ears on six animals and a nose on a seventh.
 */
const pink = '#f2a7a0'
/**
 * A nose colour, shared by the cat, hamster, guinea pig, gerbil and dormouse. The rabbit, the
 * mouse and others write their own close shades as literals and do not follow a change made here.
 */
const rosy = '#d9706a'
/**
 * Used by the dog and the guinea pig, each time for both the blaze and the muzzle. Sharing one
 * value lets the stripe run into the muzzle without a visible edge, so the two uses within an
 * animal should stay equal. The similar pale tones of the cat and the hamster are separate
 * literals.
 */
const cream = '#fff4e6'

/**
 * A curled tail on one side, used by the squirrel. The outline climbs from 128 170 to 188 96,
 * curls over to 140 56, then returns by way of 152 108 to 118 140, where Z closes it. Its points
 * all lie right of x = 100, and it is not passed to both, so there is one tail and not a pair. The
 * light stroke is added second, or the filled outline would cover it. The coordinates are fixed
 * and do not follow the squirrel's head if that is moved.
 */
const tailBehind = (colour: string, light: string) =>
  shape('M128 170Q196 176 188 96Q182 44 140 56Q164 78 152 108Q142 136 118 140Z', colour) +
  line('M150 160Q178 150 174 104', light, 9)

/**
 * Teeth are added before the muzzle wherever both occur, so the muzzle covers their upper edge and
 * they seem to grow out from under it. Their y is tied to the muzzle's by hand: 143 against 136
 * for the rabbit, 152 against 146 for the rat, 146 against 134 for the beaver. Move one and the
 * other has to follow. The dog and the guinea pig put their floppy ears in front, where they can
 * hang over the face. The porcupine lays light quills reaching 74 over dark ones reaching 88,
 * which leaves 14 units of dark tip.
 */
export const pets = {
  cat: face({
    background: '#cfe3f2',
    fur: '#f0a150',
    behind: pointedEars('#f0a150', pink),
    marks: foreheadStripes('#d9812e') + cheekStripes('#d9812e'),
    front: muzzle('#fff1df', { noseColour: rosy }) + whiskers('#ffffff'),
  }),
  dog: face({
    background: '#f6dfc0',
    fur: '#b9794a',
    marks: blaze(cream, { width: 10, wider: 3 }),
    front: floppyEars('#7b4a2b') + muzzle(cream, { nose: 'big', y: 131 }),
  }),
  rabbit: face({
    background: '#d6ead0',
    fur: '#f7f2ea',
    head: { width: 50, height: 46, y: 118 },
    behind: longEars('#f7f2ea', pink, { y: 46 }),
    front: teeth(143) + muzzle('#ffffff', { y: 136, width: 20, height: 14, noseColour: '#e58a86' }),
    eyes: { y: 112, apart: 23 },
  }),
  hamster: face({
    background: '#fbe6b4',
    fur: '#e3a45c',
    head: { width: 62, height: 50, chin: 0.78 },
    behind: roundEars('#e3a45c', pink, { size: 16, apart: 42, y: 62 }),
    marks: lowerFace('#fff6ea', { y: 112, rise: 4 }) + blaze('#fff6ea', { width: 7, wider: 3 }),
    front: muzzle('#fff6ea', { width: 18, height: 14, y: 126, noseColour: rosy }),
  }),
  'guinea-pig': face({
    background: '#d9e9c8',
    fur: '#8a5436',
    head: { height: 54, chin: 0.75 },
    marks: shape('M100 40h80v130h-80Z', '#e8a45a') + blaze(cream, { width: 15, wider: 2 }),
    front:
      floppyEars('#6b3d26', { length: 15, width: 12, turn: 50, y: 80, apart: 52 }) +
      muzzle(cream, { y: 132, noseColour: rosy }),
  }),
  mouse: face({
    background: '#f8d9d6',
    fur: '#a9a6ab',
    head: { width: 46, height: 44, y: 116, chin: 0.4 },
    behind: roundEars('#a9a6ab', pink, { size: 32, apart: 46, y: 72 }),
    front: muzzle('#c6c3c8', { y: 140, width: 14, height: 11, noseColour: '#e0726c' }) + whiskers('#ffffff'),
    eyes: { y: 112, apart: 20 },
  }),
  rat: face({
    background: '#e9dcc9',
    fur: '#77696a',
    head: { width: 46, height: 52, y: 114, chin: 0.3 },
    behind: roundEars('#77696a', '#dba39c', { size: 22, apart: 42, y: 68 }),
    front:
      teeth(152) +
      muzzle('#a4918f', { y: 146, width: 17, height: 14, noseColour: pink }) +
      whiskers('#efe6df'),
    eyes: { y: 108, apart: 20, size: 7 },
  }),
  gerbil: face({
    background: '#cfe6e8',
    fur: '#d9a86c',
    head: { width: 50, height: 48, y: 112, chin: 0.5 },
    behind: roundEars('#d9a86c', '#8d5f45', { size: 17, apart: 36, y: 62 }),
    marks: lowerFace('#fbf3e7', { y: 126, rise: 10 }),
    front: muzzle('#fbf3e7', { y: 136, width: 17, height: 13, noseColour: rosy }) + whiskers('#8d6a4c'),
    eyes: { size: 10, y: 106, apart: 24 },
  }),
  chinchilla: face({
    background: '#f4d6dc',
    fur: '#9aa0ab',
    head: { width: 58, height: 52, y: 112, chin: 0.7 },
    behind: roundEars('#868c98', '#d9b6b4', { size: 30, apart: 44, y: 62 }),
    marks: lowerFace('#e9eaee', { y: 126, rise: 8 }),
    front: muzzle('#e9eaee', { y: 134, width: 18, height: 13, noseColour: '#6b6470' }) + whiskers('#ffffff'),
    eyes: { size: 10, y: 108, apart: 28 },
  }),
  ferret: face({
    background: '#d5e3cb',
    fur: '#f3e6cf',
    head: { width: 50, height: 48, y: 108, chin: 0.45 },
    behind: roundEars('#8a6a50', '#f3e6cf', { size: 14, apart: 38, y: 66 }),
    marks: mask('#8a6a50', { height: 16 }) + tuft('#8a6a50', { y: 52, size: 0.8 }),
    front: muzzle('#fffaf0', { y: 134, width: 20, height: 15, noseColour: '#c9776f' }),
  }),
  hedgehog: face({
    background: '#dcebcf',
    fur: '#f1d3ab',
    head: { width: 46, height: 43, y: 116, chin: 0.4 },
    behind: spikes('#7b5a45', { inner: 60, outer: 80, count: 20 }) + both(oval(62, 82, 12, 12, '#c99c70')),
    front: muzzle('#f7e3c6', { y: 138, width: 17, height: 13, nose: 'big' }),
    eyes: { y: 112, apart: 20 },
  }),
  squirrel: face({
    background: '#cbe5dd',
    fur: '#c8692f',
    head: { width: 50, height: 46, y: 114, chin: 0.5 },
    behind:
      tailBehind('#b4551f', '#e08a4c') +
      pointedEars('#c8692f', '#8c3d16', { height: 38, width: 16, apart: 34 }),
    marks: lowerFace('#fff0dd', { y: 128, rise: 6 }),
    front: teeth(141) + muzzle('#fff0dd', { y: 134, width: 18, height: 13 }),
    eyes: { y: 108 },
  }),
  chipmunk: face({
    background: '#f7e0bf',
    fur: '#bf7a45',
    head: { width: 56, height: 46, y: 112, chin: 0.75 },
    behind: roundEars('#bf7a45', '#5b3725', { size: 15, apart: 36, y: 64 }),
    marks:
      both(line('M88 62Q66 82 46 108M96 60v30', '#5b3725', 7) + line('M80 62Q60 80 40 100', '#fff0dd', 6)) +
      lowerFace('#fff0dd', { y: 128, rise: 4 }),
    front: teeth(138) + muzzle('#fff0dd', { y: 131, width: 17, height: 13 }),
  }),
  beaver: face({
    background: '#c9e1ee',
    fur: '#8d5a3b',
    head: { width: 56, height: 50, chin: 0.8 },
    behind: roundEars('#6f4329', '#a9704d', { size: 13, apart: 46, y: 66 }),
    front: teeth(146) + muzzle('#b98561', { y: 134, width: 30, height: 20, nose: 'big' }),
  }),
  porcupine: face({
    background: '#f3e3b6',
    fur: '#7a6353',
    head: { width: 46, height: 44, y: 118, chin: 0.6 },
    behind:
      spikes('#3f332d', { inner: 52, outer: 88, count: 26 }) +
      spikes('#e9ddc9', { inner: 50, outer: 74, count: 26 }),
    front: muzzle('#a58b77', { y: 138, width: 20, height: 15, nose: 'big' }),
    eyes: { y: 112, apart: 20 },
  }),
  mole: face({
    background: '#e2d3bf',
    fur: '#4d4650',
    head: { width: 54, height: 52, y: 108, chin: 0.5 },
    front:
      both(
        oval(42, 152, 17, 12, '#f0b3a6', -20) + line('M30 160l-5 5M39 164l-2 7M49 164l2 6', '#f0b3a6', 5),
      ) + muzzle('#6b626e', { y: 134, width: 24, height: 18, nose: 'big', noseColour: '#ef8f8a' }),
    eyes: { size: 4.5, y: 102, apart: 20 },
  }),
  bat: face({
    background: '#c9c3e8',
    fur: '#6b4f5e',
    head: { width: 44, height: 40, y: 110, chin: 0.55 },
    behind:
      both(shape('M78 108Q40 66 8 84Q20 100 14 122Q34 116 42 136Q54 122 82 132Z', '#4a3542')) +
      pointedEars('#6b4f5e', '#d99a98', { height: 46, width: 18, apart: 28 }),
    front:
      both(shape('M92 136l4 9l4 -9Z', '#ffffff')) +
      muzzle('#8a6a7a', { y: 130, width: 16, height: 11, noseColour: '#3a2833' }),
    eyes: { y: 106, apart: 18, size: 7 },
  }),
  'sugar-glider': face({
    background: '#f6d5cf',
    fur: '#a3a7ad',
    head: { width: 50, height: 44, y: 112, chin: 0.4 },
    behind: longEars('#8c9096', pink, { length: 22, width: 16, turn: -32, apart: 44, y: 70 }),
    marks:
      both(line('M84 96Q66 84 48 94', '#3d3b40', 9)) +
      line('M100 60v44', '#3d3b40', 9) +
      lowerFace('#f5f2ee', { y: 130, rise: 8 }),
    front: muzzle('#f5f2ee', { y: 136, width: 15, height: 12, noseColour: '#e58a86' }),
    eyes: { size: 11, y: 106, apart: 26 },
  }),
  dormouse: face({
    background: '#dbe8b8',
    fur: '#e0a04a',
    head: { width: 54, height: 46, y: 112, chin: 0.65 },
    behind: roundEars('#c98737', pink, { size: 17, apart: 38, y: 66 }),
    marks: lowerFace('#fff2dc', { y: 130, rise: 6 }),
    front: muzzle('#fff2dc', { y: 132, width: 16, height: 12, noseColour: rosy }) + whiskers('#8a5a20'),
    eyes: both(line('M66 106q8 8 17 0', '#2e2723', 4)),
  }),
  hare: face({
    background: '#f7e3a9',
    fur: '#b58a5e',
    head: { width: 45, height: 50, y: 118, chin: 0.55 },
    behind:
      longEars('#b58a5e', '#e8c9a4', { length: 44, width: 12, turn: -14, apart: 26, y: 44 }) +
      both(oval(60, 8, 9, 11, '#3d2f26', -14)),
    marks: lowerFace('#efdcc3', { y: 134, rise: 12 }),
    front: teeth(148) + muzzle('#f7ecdc', { y: 142, width: 18, height: 13 }),
    eyes: { y: 112, apart: 24, colour: '#4a2d12' },
  }),
}
