// From Australia and South America, and whatever else looks like nothing else.
import { flatBill } from '../beaks.ts'
import { longEars, roundEars } from '../ears.ts'
import { face } from '../face.ts'
import { eyePatches, lowerFace, spikes } from '../marks.ts'
import { grin, longMuzzle, muzzle, whiskers } from '../muzzles.ts'
import { both, line, oval, shape } from '../shapes.ts'

/** Rows of scales, each a little wider than the one above. */
const scales = (colour: string, top: number, rows: number, first: number) =>
  Array.from({ length: rows }, (_, row) => {
    // The count grows by one per row, and that steady growth is what staggers each row against the
    // one above it. With first 3 and rows 7, as behind the pangolin's head, the rows hold 3, 4, 5,
    // 6, 7, 8 and 9 scales. With rows at 0 the callback does not run and the result is an empty
    // string. With first at 0 the top row has no scales, yet line is still called for it with an
    // empty path.
    const count = first + row
    // Centres the row on x = 100: a scale is 18 wide, so half the row is count * 9. Three scales
    // run from 73 to 127, nine from 19 to 181. Each added scale moves the start 9 to the left,
    // half a scale, so neighbouring rows interlock like bricks. This 9, the step of 18 between
    // places and the 18 in the curve have to change together, or the row drifts off centre or
    // shows gaps.
    const begin = 100 - count * 9
    // One open curve per scale, as SVG path data. The capital M is an absolute move, so no scale
    // depends on where the last one ended. The small q is relative: its control point lies 9 right
    // and 12 down, and it ends 18 to the right at the starting height, dipping 6 at its lowest.
    // Rows lie 17 apart, which leaves room below each dip. With top 74, the first scale of a
    // three-scale row is M73 74q9 12 18 0.
    const scalesOfRow = Array.from(
      { length: count },
      (_, place) => `M${begin + place * 18} ${top + row * 17}q9 12 18 0`,
    )
    // The row goes out as a single path, and the pieces need no separator because each opens with
    // its own M. Rows are then joined from top to bottom into one string, which lets a caller add
    // the result to other drawings with +.
    return line(scalesOfRow.join(''), colour, 4)
  }).join('')

/**
 * Each value is the result of a face call made once, while the module loads. Within a sum of
 * drawings the order matters, since later SVG paints over earlier: the echidna's dark spikes reach
 * 78 and come before the light ones reaching 66, so 12 units of dark tip stay in view. The
 * pangolin's body shape likewise precedes its scales. The eyes field takes either options or a
 * finished drawing, as the capybara's closed eyes show. Names with a hyphen have to be quoted as
 * keys.
 */
export const faraway = {
  koala: face({
    background: '#cfe3c4',
    fur: '#a5a9b3',
    head: { width: 56, height: 50, y: 110 },
    behind: roundEars('#a5a9b3', '#f3e9e6', { size: 28, apart: 56, y: 78 }),
    front: oval(100, 118, 13, 19, '#3a363d') + oval(96, 110, 4, 6, '#6a6570') + grin(142, 9),
    eyes: { apart: 30, y: 102, size: 7 },
  }),
  kangaroo: face({
    background: '#f6d3b0',
    fur: '#c08550',
    head: { width: 44, height: 50, y: 114, chin: 0.5 },
    behind: longEars('#c08550', '#f0c6ac', { length: 34, width: 15, turn: -26, apart: 36, y: 50 }),
    front: muzzle('#f3dcc0', { y: 142, width: 24, height: 18, nose: 'big' }),
    eyes: { apart: 26, y: 106 },
  }),
  wallaby: face({
    background: '#c9e2dc',
    fur: '#8f7a6b',
    head: { width: 46, height: 46, y: 114, chin: 0.5 },
    behind: longEars('#6b584b', '#e3bfae', { length: 26, width: 14, turn: -34, apart: 42, y: 62 }),
    marks: both(line('M78 118Q64 126 54 136', '#f3ebe0', 8)),
    front: muzzle('#d9c9b8', { y: 140, width: 19, height: 15, nose: 'big' }),
    eyes: { apart: 24, y: 108 },
  }),
  wombat: face({
    background: '#e9dcb2',
    fur: '#8a7466',
    head: { width: 62, height: 48, y: 110, chin: 0.9 },
    behind: roundEars('#8a7466', '#c4a595', { size: 13, apart: 44, y: 66 }),
    front: muzzle('#a89284', { y: 130, width: 30, height: 20, nose: 'big', noseColour: '#3a302b' }),
    eyes: { apart: 34, y: 104, size: 7 },
  }),
  quokka: face({
    background: '#cbe6f0',
    fur: '#b08a5f',
    head: { width: 56, height: 50, y: 110, chin: 0.72 },
    behind: roundEars('#b08a5f', '#7a573c', { size: 16, apart: 40, y: 64 }),
    marks: lowerFace('#dcc09a', { y: 130, rise: 6 }),
    front:
      oval(100, 116, 11, 8, '#3a2c25') +
      shape('M80 130Q100 138 120 130Q116 152 100 152Q84 152 80 130Z', '#7a3b36') +
      oval(100, 148, 9, 5, '#f0938c'),
    eyes: { apart: 27, y: 98 },
  }),
  'tasmanian-devil': face({
    background: '#f2c8b8',
    fur: '#35302f',
    head: { width: 52, height: 46, y: 110 },
    behind: roundEars('#35302f', '#f09a94', { size: 20, apart: 42, y: 66 }),
    marks: shape('M40 158Q100 128 160 158V180H40Z', '#f7f3ec'),
    front:
      muzzle('#5a5250', {
        y: 128,
        width: 22,
        height: 17,
        nose: 'big',
        noseColour: '#1d1918',
        mouth: '#1d1918',
      }) + both(shape('M88 136l3 9l4 -8Z', '#ffffff')),
    eyes: { white: '#5a5250' },
  }),
  opossum: face({
    background: '#dcd3ef',
    fur: '#f3f0ea',
    head: { width: 48, height: 48, y: 108, chin: 0.2 },
    behind: roundEars('#4b4750', '#8d8792', { size: 18, apart: 42, y: 66 }),
    marks:
      eyePatches('#77727c', { apart: 23, width: 11, height: 17, turn: 20 }) +
      line('M100 58v24', '#b3aeb6', 9),
    front: muzzle('#f9f7f3', { y: 140, width: 14, height: 14, noseColour: '#f08f8a' }) + whiskers('#8d8792'),
    eyes: { apart: 22 },
  }),
  platypus: face({
    background: '#bfe3da',
    fur: '#7a5340',
    head: { width: 54, height: 46, y: 98, chin: 0.8 },
    front: flatBill('#4b4f5c', '#2d3038', { y: 134, width: 40, height: 21 }),
    eyes: { y: 92, apart: 28 },
  }),
  echidna: face({
    background: '#f5dcae',
    fur: '#5b4436',
    head: { width: 42, height: 38, y: 112 },
    behind:
      spikes('#3d2e25', { inner: 48, outer: 78, count: 18 }) +
      spikes('#e3c48c', { inner: 44, outer: 66, count: 18 }),
    front: shape('M90 112h20l-5 50q-5 6 -10 0Z', '#3d2e25') + both(oval(98, 158, 1.4, 2, '#a08672')),
    eyes: { apart: 20, y: 106, size: 6, white: '#8a6a52' },
  }),
  sloth: face({
    background: '#cfe2b8',
    fur: '#a68a6c',
    head: { width: 56, height: 50 },
    marks: oval(100, 110, 46, 38, '#efdcc0') + both(shape('M90 98Q72 84 52 112Q62 124 88 110Z', '#7a5d45')),
    front: oval(100, 114, 11, 8, '#4a362a') + grin(126, 20, '#4a362a'),
    eyes: { apart: 23, y: 102, size: 7 },
  }),
  armadillo: face({
    background: '#d3dcee',
    fur: '#c9a48c',
    head: { width: 40, height: 48, y: 116, chin: 0.2 },
    behind:
      shape('M26 130Q26 44 100 40Q174 44 174 130Z', '#8d7468') +
      line('M40 84Q100 58 160 84M30 106Q100 80 170 106', '#6d574d', 5) +
      longEars('#c9a48c', '#e8c7b4', { length: 22, width: 11, turn: -18, apart: 24, y: 66 }),
    front: both(oval(95, 156, 2.4, 3, '#5b443a')),
    eyes: { apart: 20, y: 108, size: 7 },
  }),
  anteater: face({
    background: '#f2d7d0',
    fur: '#8b7a6d',
    head: { width: 42, height: 40, y: 88 },
    behind: roundEars('#6d5e53', '#b59f90', { size: 11, apart: 36, y: 60 }),
    front:
      shape('M78 96Q100 84 122 96Q116 140 110 172q-10 10 -20 0Q84 140 78 96Z', '#a39182') +
      both(oval(96, 168, 2.4, 3.4, '#3a302b')) +
      line('M100 178v12', '#e8827c', 5),
    eyes: { apart: 24, y: 84, size: 7 },
  }),
  pangolin: face({
    background: '#dbe8c3',
    fur: '#b07a48',
    head: { width: 48, height: 52, y: 108, chin: 0.2 },
    behind: shape('M24 200Q24 60 100 44Q176 60 176 200Z', '#8f5f34') + scales('#6d4524', 74, 7, 3),
    marks: scales('#8f5f34', 68, 2, 3) + lowerFace('#f0d3b0', { y: 116, rise: 16 }),
    front: oval(100, 152, 7, 5, '#4a3222'),
    eyes: { apart: 22, y: 110, size: 7 },
  }),
  aardvark: face({
    background: '#cde0ea',
    fur: '#c7a78f',
    head: { width: 42, height: 44, y: 96 },
    behind: longEars('#b08f78', '#e9c6b5', { length: 34, width: 13, turn: -12, apart: 26, y: 46 }),
    front: longMuzzle('#d9bba4', { y: 148, width: 19, height: 28, nostrils: '#6d5142', mouth: '#6d5142' }),
    eyes: { apart: 24, y: 92, size: 7 },
  }),
  capybara: face({
    background: '#d6e6b8',
    fur: '#a9764a',
    head: { width: 50, height: 56, y: 108, chin: 0.95, brow: 0.8 },
    behind: roundEars('#8a5c37', '#c79468', { size: 11, apart: 40, y: 60 }),
    front: muzzle('#8a5c37', {
      y: 136,
      width: 36,
      height: 25,
      nose: 'big',
      noseColour: '#4a2f1c',
      mouth: '#4a2f1c',
    }),
    eyes: both(line('M62 96q7 6 15 0', '#2e2723', 4.5)),
  }),
}
