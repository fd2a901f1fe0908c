/*
 * Draws hoofed animals, each through one call to face that takes a background, a fur colour, eyes
 * and layers of drawing. Helpers for ears, horns, marks and muzzles supply the layers, which are
 * joined with + and handed over as behind, marks or front. Two option objects at the top are
 * shared by some of the long-faced animals, so those must be declared before the exported object
 * is built. All the calls run once, while the module loads, and importers then read the finished
 * results by name.
 */
import { pointedEars, sideEars } from '../ears.ts'
import { face } from '../face.ts'
import { bentHorns, cowHorns } from '../horns.ts'
import { blaze, locks, spots, tuft } from '../marks.ts'
import { longMuzzle, muzzle, pigSnout } from '../muzzles.ts'
import { both, line, oval, shape } from '../shapes.ts'

/**
 * Head options for the horse and the donkey, which both pass this same object to face, so a change
 * here reshapes the two together. Their muzzles at y 146 and eyes at y 96 are written out
 * separately and have to be moved by hand if y or height changes. The llama's head is also 56
 * high, but it spells out its own values and does not follow this one.
 */
const tall = { width: 46, height: 56, y: 106, chin: 0.7 }
/**
 * Ear options that four animals start from. The horse passes them unchanged; the donkey, alpaca
 * and llama spread them into a new object and list their own values after the spread, so those
 * win. The alpaca takes y 60, apart 30 and length 20 but keeps turn 62 and width 11, while the
 * donkey keeps just apart 36. The llama replaces all five, so a change here does not reach it.
 * Moving a spread to the end would undo the overrides.
 */
const up = { turn: 62, y: 56, apart: 36, length: 24, width: 11 }

/**
 * Order inside a sum is meaningful, because later SVG paints over earlier. The sheep has one ring
 * of locks behind its head, filled in by an oval, and a smaller one in front, so wool surrounds
 * the face without covering it. The camel passes a drawing as its eyes instead of options: the
 * dark oval comes first, the lid in the colour of its ears covers the top of it, and the white
 * glint goes last so that the lid cannot hide it. Coordinates are absolute, so a changed head does
 * not carry such hand-drawn parts along.
 */
export const farm = {
  cow: face({
    background: '#cfe8cc',
    fur: '#fbf8f3',
    head: { width: 50, height: 52, chin: 0.7 },
    behind: cowHorns('#e6d3b0', 0.7) + sideEars('#3b3532', '#f2b3a8'),
    marks: shape('M30 40H84Q92 92 66 116Q44 118 30 100Z', '#3b3532') + spots('#3b3532', [[142, 72, 14]]),
    front: longMuzzle('#f4b8aa', { y: 138, width: 36, height: 23, nostrils: '#a85f54', mouth: '#a85f54' }),
    eyes: { y: 98, white: '#fbf8f3' },
  }),
  pig: face({
    background: '#d5ead9',
    fur: '#f7b3b0',
    head: { width: 60, height: 52 },
    behind: pointedEars('#f7b3b0', '#e98d8c', { height: 34, width: 22 }),
    front: pigSnout('#ef9896', '#a84f52'),
    eyes: { apart: 30, y: 98 },
  }),
  sheep: face({
    background: '#c5e0f0',
    fur: '#4a4543',
    head: { width: 38, height: 48, y: 114, chin: 0.6 },
    behind:
      locks('#fbf7ef', { reach: 46, size: 23, count: 12, y: 96 }) +
      oval(100, 100, 48, 48, '#fbf7ef') +
      sideEars('#4a4543', '#8a7f7a', { apart: 56, y: 98 }),
    front:
      locks('#fbf7ef', { reach: 15, size: 17, count: 6, y: 70 }) +
      both(oval(94, 142, 3, 4, '#1f1b1a')) +
      line('M92 150q8 6 16 0', '#1f1b1a', 3),
    eyes: { apart: 18, y: 110, white: '#fbf7ef', size: 7 },
  }),
  goat: face({
    background: '#f7e1b8',
    fur: '#f4eee4',
    head: { width: 42, height: 52, y: 106, chin: 0.5 },
    behind:
      bentHorns('#a89478', { height: 44, lean: 14, width: 13 }) +
      sideEars('#e3d6c4', '#f0b9a8', { turn: -14, y: 92, apart: 58 }),
    front:
      shape('M90 152Q100 196 112 150Z', '#e3d6c4') +
      muzzle('#fffaf2', { y: 136, width: 24, height: 19, noseColour: '#d98a80' }),
    eyes: { colour: '#7a5a1e', apart: 24, y: 100 },
  }),
  horse: face({
    background: '#cfe0f3',
    fur: '#a5622f',
    head: tall,
    behind: sideEars('#a5622f', '#d9a06d', up),
    marks: blaze('#fff6ea', { width: 6, wider: 1.8, y: 70 }),
    front: longMuzzle('#c98a5a', { y: 146, width: 32, height: 22 }) + tuft('#4a2c18', { y: 52, size: 0.9 }),
    eyes: { apart: 30, y: 96 },
  }),
  donkey: face({
    background: '#f3dcc4',
    fur: '#9a9590',
    head: tall,
    behind: sideEars('#9a9590', '#e3c9b8', { ...up, length: 36, width: 13, y: 46, turn: 70 }),
    front: longMuzzle('#f1ece4', { y: 146, width: 32, height: 22 }) + tuft('#4d4845', { y: 50, size: 0.8 }),
    eyes: { apart: 30, y: 96, white: '#f1ece4' },
  }),
  alpaca: face({
    background: '#f8d3d8',
    fur: '#f6e6cd',
    head: { width: 40, height: 46, y: 116 },
    behind:
      sideEars('#e9d2b0', '#f3bdae', { ...up, y: 60, apart: 30, length: 20 }) +
      locks('#f6e6cd', { reach: 30, size: 22, count: 10, y: 84 }),
    front:
      locks('#ecd6b4', { reach: 14, size: 16, count: 6, y: 66 }) +
      muzzle('#fffaf0', { y: 138, width: 22, height: 16, noseColour: '#7a5c48' }),
    eyes: { apart: 24, y: 110 },
  }),
  llama: face({
    background: '#cfe7d6',
    fur: '#b98a5f',
    head: { width: 38, height: 56, y: 104, chin: 0.6 },
    behind:
      sideEars('#b98a5f', '#e9c3a2', { ...up, length: 30, width: 10, y: 50, apart: 26, turn: 78 }) +
      oval(100, 180, 42, 44, '#a3764d'),
    front:
      muzzle('#f6e8d6', { y: 140, width: 23, height: 18, noseColour: '#4a3426' }) +
      tuft('#8f643f', { y: 54, size: 0.7 }),
    eyes: { apart: 24, y: 98 },
  }),
  camel: face({
    background: '#bfe2ea',
    fur: '#dcae70',
    head: { width: 44, height: 50, y: 104, chin: 0.75 },
    behind: sideEars('#c79455', '#efcb9c', { length: 15, width: 9, apart: 46, y: 68, turn: 30 }),
    front:
      longMuzzle('#efcf9f', { y: 142, width: 34, height: 25, nostrils: '#7a5228', mouth: '#7a5228' }) +
      tuft('#a8743a', { y: 54, size: 0.9 }),
    eyes: both(
      oval(72, 96, 7, 8, '#2e2723') + shape('M60 94Q72 80 84 94Z', '#c79455') + oval(74, 95, 2, 2, '#ffffff'),
    ),
  }),
  yak: face({
    background: '#dfe3ef',
    fur: '#4a3730',
    head: { width: 46, height: 50 },
    behind: cowHorns('#d9c7a4', 1.4) + both(oval(52, 122, 22, 46, '#35261f', 8)),
    front:
      longMuzzle('#8a7266', { y: 140, width: 32, height: 21, nostrils: '#2b1e18', mouth: '#2b1e18' }) +
      tuft('#35261f', { y: 62, size: 1.5 }),
    eyes: { white: '#8a7266', y: 104 },
  }),
  bison: face({
    background: '#f1e0a8',
    fur: '#6d452b',
    head: { width: 48, height: 50, y: 112 },
    behind: cowHorns('#4a3a30', 0.9) + locks('#4a2d1b', { reach: 46, size: 22, count: 12, y: 92 }),
    front:
      longMuzzle('#3d2618', { y: 144, width: 30, height: 20, nostrils: '#1d110a', mouth: '#1d110a' }) +
      locks('#5a3721', { reach: 15, size: 17, count: 7, y: 72 }),
    eyes: { y: 108, white: '#8f6242' },
  }),
  buffalo: face({
    background: '#c4e0c8',
    fur: '#5d5f68',
    head: { width: 46, height: 52, chin: 0.7 },
    behind:
      both(shape('M90 62Q40 44 26 74Q14 100 26 116Q22 84 46 78Q68 76 92 84Z', '#3a3b42')) +
      sideEars('#5d5f68', '#a39a9c', { y: 96, turn: -14 }),
    front:
      longMuzzle('#7d7f88', { y: 140, width: 33, height: 22, nostrils: '#2a2b30', mouth: '#2a2b30' }) +
      both(oval(84, 62, 18, 10, '#3a3b42', 8)),
    eyes: { y: 100, white: '#8d8f98' },
  }),
  'wild-boar': face({
    background: '#d9dfb8',
    fur: '#6f5545',
    head: { width: 54, height: 52, chin: 0.6 },
    behind: pointedEars('#5a4336', '#a58570', { height: 30, width: 20 }),
    marks: line('M88 56l-4 18M100 54v20M112 56l4 18', '#4a362b', 7),
    front: pigSnout('#a3806d', '#4a2f26', 130) + both(shape('M74 142q-8 -6 -6 -20q8 6 14 14Z', '#fffaf0')),
    eyes: { apart: 28, y: 100 },
  }),
}
