// Those that creep, hop and fly low.
import { face } from '../face.ts'
import { knobs } from '../horns.ts'
import { feelers, wings } from '../limbs.ts'
import { lowerFace, spots } from '../marks.ts'
import { grin } from '../muzzles.ts'
import { both, line, oval, shape } from '../shapes.ts'

/**
 * Two large eyes centred at x 72 and 128, each 40 wide and 48 high, with a highlight that is two
 * fifths opaque. They belong in `front`, and the face that uses them must pass a string as `eyes`:
 * face() then takes it as it is. With `eyes` left out, eyes() would paint its usual pair at x 75
 * and 125 on top of these.
 */
const flyEyes = (colour: string) => both(oval(72, 96, 20, 24, colour) + oval(66, 86, 6, 7, '#ffffff66'))

/** Eyes that stand out of the head, with the lids around them. */
const bulgingEyes = (skin: string, { apart = 34, y = 66, size = 21 } = {}) => ({
  lids: both(oval(100 - apart, y, size, size, skin)),
  look: { apart, y, size: size * 0.52, white: '#fffbe8' },
})
/**
 * With the defaults the lids are circles of radius 21 at x 66 and 134, from y 45 to 87. The frog's
 * head starts at 112 - 44 = 68, so they rise 23 above it. They go `behind`, where the head covers
 * their lower part, and they have the colour of the fur so that no seam shows. The pupils get the
 * size 21 * 0.52 = 10.92, and the white around them is about 14 wide from its middle, which leaves
 * a rim of nearly 7.
 */
const frog = bulgingEyes('#6fb648')
/**
 * Smaller and closer together than the frog's: the lids start at y 62 - 17 = 45 and the head at 92
 * - 40 = 52, so only 7 stand out above it. Here too the colour must stay equal to the `fur` of the
 * entry below.
 */
const crocodile = bulgingEyes('#5d9150', { apart: 30, y: 62, size: 17 })
/**
 * These lids are used in `front`, not behind the head, and are darker than the fur, so they show
 * as full discs. They reach from x 39 to 85 and thus 11 beyond the head, whose side is at 50. The
 * entry lays an orange oval on them and gives its own small eyes, so the distance 38 and the
 * height 96 stand in three places and must change together: 100 - 38 = 62 is the middle of the
 * oval.
 */
const chameleon = bulgingEyes('#3fa36b', { apart: 38, y: 96, size: 23 })

/**
 * The strings are put together when the module loads, so the eye constants above have to be
 * defined before this object. What is joined later lies on top: the ladybug's shell covers the
 * feet of its feelers, then come the middle line and the dots. The snail's eyes sit on its knobs
 * only because both use 16 and 66. Dark heads get a `white` around the eyes and a light mouth,
 * since the default ink would hardly show on them.
 */
export const small = {
  frog: face({
    background: '#f8e6a8',
    fur: '#6fb648',
    head: { width: 64, height: 44, y: 112, chin: 0.75 },
    behind: frog.lids,
    marks: lowerFace('#d9edb4', { y: 132, rise: 8 }),
    front: grin(118, 32) + both(oval(95, 104, 2, 2.6, '#2e2723')),
    eyes: frog.look,
  }),
  turtle: face({
    background: '#cbe6f2',
    fur: '#8cbf62',
    head: { width: 42, height: 42, y: 116, chin: 0.7 },
    behind:
      shape('M14 150Q16 40 100 36Q184 40 186 150Z', '#6d8f3d') +
      shape('M100 50l26 16v28l-26 14l-26 -14v-28Z', '#8fae55') +
      both(shape('M66 68v26l-30 12q2 -28 14 -44Z', '#8fae55')),
    front: grin(130, 13) + both(oval(96, 114, 1.8, 2.4, '#2e2723')),
    eyes: { apart: 21, y: 106 },
  }),
  crocodile: face({
    background: '#f7dcc0',
    fur: '#5d9150',
    head: { width: 44, height: 40, y: 92 },
    behind: crocodile.lids,
    front:
      oval(100, 134, 42, 32, '#73a862') +
      both(oval(88, 116, 4, 4.6, '#34572c') + shape('M70 146l5 12l6 -9ZM86 152l5 11l5 -10Z', '#ffffff')) +
      line('M62 138Q100 166 138 138', '#34572c', 4),
    eyes: crocodile.look,
  }),
  snake: face({
    background: '#e2d8f3',
    fur: '#7fb85c',
    head: { width: 46, height: 38, y: 96, chin: 0.55 },
    behind: line(
      'M100 112V140Q100 168 60 166Q24 162 34 184Q44 200 120 192Q176 186 168 158Q162 140 140 148',
      '#6aa148',
      24,
    ),
    marks: spots('#5a8c3a', [
      [100, 68, 8],
      [82, 78, 5],
      [118, 78, 5],
    ]),
    front: grin(110, 15) + line('M100 119v16M100 135l-6 8M100 135l6 8', '#e2473f', 4),
    eyes: { apart: 24, y: 92, white: '#fbe58c', size: 7 },
  }),
  chameleon: face({
    background: '#fbe3a6',
    fur: '#4fb87c',
    head: { width: 50, height: 52, y: 108, chin: 0.5, brow: 0.2 },
    marks: line('M100 58v46M84 74l8 26M116 74l-8 26', '#3fa36b', 5),
    front: chameleon.lids + both(oval(62, 96, 14, 14, '#f2a03a')) + grin(134, 20),
    eyes: { apart: 38, y: 96, size: 6 },
    blush: false,
  }),
  gecko: face({
    background: '#cfe9e4',
    fur: '#f0c24a',
    head: { width: 54, height: 46, y: 108, chin: 0.5 },
    marks:
      spots('#b9782a', [
        [80, 72, 5],
        [100, 66, 5],
        [120, 72, 5],
        [66, 84, 4],
        [134, 84, 4],
        [90, 84, 4],
        [110, 84, 4],
        [100, 98, 4],
      ]) + lowerFace('#fdf0cc', { y: 138, rise: 8 }),
    front: grin(128, 25),
    eyes: { apart: 33, y: 98, size: 11, white: '#fbf6e6' },
  }),
  bee: face({
    background: '#c9e4f4',
    fur: '#f8c838',
    head: { width: 52, height: 50, y: 114 },
    behind:
      both(oval(40, 92, 40, 20, '#f1f8fc', 28) + oval(42, 126, 30, 14, '#dcecf5', -6)) + feelers('#3a302b'),
    marks: shape('M30 134H170V150H30Z', '#3a302b') + shape('M40 50H160V76Q100 92 40 76Z', '#3a302b'),
    front: grin(122, 10),
    eyes: { y: 106, apart: 24 },
  }),
  ladybug: face({
    background: '#d5ebc4',
    fur: '#2f2a2d',
    head: { width: 38, height: 32, y: 82 },
    behind:
      feelers('#2f2a2d', { y: 56, height: 28 }) +
      oval(100, 138, 66, 58, '#e2402f') +
      line('M100 90V196', '#2f2a2d', 6) +
      both(
        spots('#2f2a2d', [
          [64, 122, 11],
          [80, 162, 10],
          [48, 154, 7],
        ]),
      ),
    front: grin(92, 9, '#f3ece6'),
    eyes: { apart: 18, y: 78, size: 7, white: '#fbf6f0' },
    blush: false,
  }),
  butterfly: face({
    background: '#fbe3d3',
    fur: '#5b4560',
    head: { width: 30, height: 34, y: 106 },
    behind: wings('#8f7fe0', '#f29ac0', '#fbe58c') + feelers('#5b4560', { y: 76, height: 40, spread: 14 }),
    front: grin(116, 8, '#f3e6f0'),
    eyes: { apart: 13, y: 102, size: 6.5, white: '#fbf6f0' },
    blush: false,
  }),
  snail: face({
    background: '#d9e8bd',
    fur: '#f0cf9c',
    head: { width: 36, height: 38, y: 122, chin: 0.8 },
    behind:
      oval(118, 100, 62, 60, '#c9753f') +
      line('M118 100q-8 -16 12 -18q26 2 20 30q-10 26 -42 18q-34 -16 -16 -56q26 -30 64 -8', '#a3572a', 8) +
      knobs('#f0cf9c', '#ffffff', { apart: 16, y: 66, size: 11, lean: 2 }),
    front: grin(130, 12),
    eyes: { apart: 16, y: 66, size: 6.5 },
  }),
  caterpillar: face({
    background: '#f3dbe6',
    fur: '#8fce52',
    head: { width: 46, height: 44, y: 96 },
    behind:
      feelers('#4f7a2a', { y: 58, height: 30 }) +
      oval(150, 176, 30, 26, '#6fae3a') +
      oval(118, 178, 32, 30, '#82c148') +
      oval(84, 172, 32, 32, '#6fae3a'),
    front: grin(110, 12),
    eyes: { apart: 21, y: 92 },
  }),
  dragonfly: face({
    background: '#e6ecb8',
    fur: '#3f9fb5',
    head: { width: 40, height: 36, y: 104 },
    behind:
      both(oval(40, 82, 46, 13, '#e9f8fb', 18) + oval(40, 118, 44, 12, '#d3eef4', -10)) +
      oval(100, 148, 14, 14, '#2f7f94') +
      oval(100, 172, 11, 28, '#3f9fb5'),
    front: flyEyes('#2a6478') + grin(122, 9),
    eyes: '',
    blush: false,
  }),
}
