/*
 * Builds the faces of birds as finished strings of SVG, once, when the module loads. Every entry
 * goes through one helper, which renames colour to fur, puts the beak in the front part and
 * supplies a round head and eye positions where none are given; the remaining fields reach face
 * unchanged. Wattles, combs and necks come from small local functions that return markup, to be
 * joined with + into beak or behind. Later pieces of a string cover earlier ones, so the order of
 * the terms matters.
 */
import { bigBeak, crest, eyeRings, flatBill, hookedBeak, longBeak, shortBeak } from '../beaks.ts'
import { earTufts } from '../ears.ts'
import { face, type Head } from '../face.ts'
import { eyePatches, locks, lowerFace, spots } from '../marks.ts'
import { both, line, oval, shape } from '../shapes.ts'

/**
 * Only background, colour and beak are required. A default of the helper replaces a missing field
 * as a whole and never fills gaps inside an object that was given.
 */
interface Feathers {
  background: string
  colour: string
  /**
   * Ready markup, not a colour, and it may hold more than the beak. The chicken puts its wattle
   * first, so the beak covers its top; the turkey puts its red flap last, so that it hangs over
   * the beak.
   */
  beak: string
  /**
   * Replaces round entirely. The chick gives just width 52 and height 48, so y 108 and chin 0.72
   * do not apply to it and face decides those two.
   */
  head?: Head
  /**
   * Combs, crests, necks, wings and tails go here. With several of them, the one farthest back
   * comes first.
   */
  behind?: string
  marks?: string
  front?: string
  /**
   * The type is taken from face, so it follows any change there. It admits options or ready
   * markup, as the snowy owl shows. Options replace the default whole: the owl gives size 13 and
   * apart 25 but no y, so y 98 is not used for it.
   */
  eyes?: Parameters<typeof face>[0]['eyes']
  /**
   * Left out, it stays undefined and face decides; the kingfisher turns it off.
   */
  blush?: boolean
}

/**
 * The head of each bird that names none, such as the duck, eagle and crow. Changing it moves the
 * head under marks and beaks that have fixed coordinates.
 */
const round: Head = { width: 48, height: 48, y: 108, chin: 0.72 }

/**
 * The beak comes before front in the string, so anything given as front is painted over it.
 */
const bird = ({ colour, beak, front = '', head = round, eyes = { apart: 24, y: 98 }, ...rest }: Feathers) =>
  face({ ...rest, fur: colour, head, front: beak + front, eyes })

/**
 * Shared by several birds, so a change repaints all of them: rust is the second beak colour of the
 * chicken, goose, owl, penguin and others. The crane and ostrich write the value of dark out
 * themselves and do not follow it.
 */
const [orange, rust, gold, dark] = ['#f29a38', '#b8601a', '#f6c344', '#3a3a42']

/** Two lobes under the beak. */
const wattle = (colour: string) => both(oval(95, 146, 6, 12, colour, 8))

/**
 * Two tilted side lobes, then a middle one painted over them. The size scales the lobes and also
 * their distance from a fixed point near the top of the head, so a larger comb rises. At size 1
 * the middle lobe is 10 by 16 at y 50; at the rooster's 1.25 it is 12.5 by 20 at y 48.
 */
const comb = (colour: string, size = 1) =>
  both(oval(100 - 13 * size, 62 - 4 * size, 10 * size, 13 * size, colour, -18)) +
  oval(100, 58 - 8 * size, 10 * size, 16 * size, colour)

/**
 * The width is half the neck at its top, and the foot is twice as broad. With 17 the neck runs
 * from x 83 to 117 at y 120 and from 66 to 134 at y 204, with sides that curve outwards. It starts
 * high enough to be tucked under a head, which is why callers put it in behind.
 */
const neck = (colour: string, width = 17) =>
  shape(
    `M${100 - width} 120Q${100 - width * 1.2} 170 ${100 - width * 2} 204H${100 + width * 2}Q${100 + width * 1.2} 170 ${100 + width} 120Z`,
    colour,
  )

/**
 * The flamingo's head. It names no chin, so face decides that. Like the helpers above, it must be
 * defined before birds, whose entries are evaluated at once.
 */
const small: Head = { width: 34, height: 34, y: 90 }

/**
 * Some entries depend on numbers that agree. The peacock's three rings of locks share reach,
 * count, from and to, so the sizes 20, 10 and 6 land on the same spots and nest; they must go from
 * large to small, or the large ones would hide the rest. The snowy owl draws its own pupils at x
 * 76, which is 100 less the 24 given to eyeRings, and both use y 100, so the rings and pupils must
 * be moved together. The turkey likewise puts its wider ring of feathers, reach 62, before the one
 * of 46.
 */
export const birds = {
  chicken: bird({
    background: '#cfe7d2',
    colour: '#fdfaf3',
    beak: wattle('#e2473f') + shortBeak(orange, rust),
    behind: comb('#e2473f', 0.85),
  }),
  rooster: bird({
    background: '#fbe5ae',
    colour: '#c4562a',
    beak: wattle('#d8342f') + shortBeak(gold, rust),
    behind: both(oval(46, 142, 17, 38, '#2f6b58', 30)) + comb('#d8342f', 1.25),
  }),
  chick: bird({
    background: '#c3e2f2',
    colour: '#fbd84e',
    beak: shortBeak(orange, rust, { y: 114, size: 0.8 }),
    behind: crest('#fbd84e', [-20, 8], 14),
    head: { width: 52, height: 48 },
  }),
  duck: bird({
    background: '#f6e2c0',
    colour: '#2f7d5b',
    beak: flatBill(gold, '#a8741c'),
    marks: shape('M30 140Q100 158 170 140V190H30Z', '#fbf8f0'),
  }),
  goose: bird({
    background: '#d6e8c4',
    colour: '#f8f6f0',
    beak: flatBill(orange, rust, { width: 24, height: 14, y: 124 }),
    head: { width: 38, height: 40, y: 98 },
    behind: neck('#ece8df'),
  }),
  swan: bird({
    background: '#a9cfe6',
    colour: '#ffffff',
    beak:
      shape('M74 104Q100 84 126 104L112 114H88Z', dark) +
      flatBill('#ef7a3a', '#a8441c', { width: 20, height: 16, y: 122 }),
    head: { width: 36, height: 38, y: 96 },
    behind: both(shape('M96 200Q20 196 24 128Q56 120 96 168Z', '#eef3f7')) + neck('#ffffff', 14),
    eyes: { apart: 21, y: 88, size: 7 },
  }),
  turkey: bird({
    background: '#f5d9b6',
    colour: '#8ea7c2',
    head: { width: 34, height: 38, y: 112 },
    beak:
      shortBeak(gold, rust, { y: 118, size: 0.8 }) +
      shape('M106 112Q122 130 112 152Q102 146 104 116Z', '#d8443c'),
    behind:
      locks('#a5622f', { reach: 62, size: 22, count: 14 }) +
      locks('#6d3a1c', { reach: 46, size: 20, count: 12 }),
    eyes: { apart: 17, y: 104, size: 7 },
  }),
  peacock: bird({
    background: '#f3e6b0',
    colour: '#2b6fc2',
    head: { width: 34, height: 36, y: 116 },
    beak: shortBeak('#e9dfc8', '#8a7f68', { y: 122, size: 0.75 }),
    behind:
      locks('#2f9a72', { reach: 66, size: 20, count: 13, from: -0.32, to: 0.32 }) +
      locks('#f2c14e', { reach: 66, size: 10, count: 13, from: -0.32, to: 0.32 }) +
      locks('#2b4fa8', { reach: 66, size: 6, count: 13, from: -0.32, to: 0.32 }) +
      shape('M40 120Q100 40 160 120V160H40Z', '#2f9a72') +
      crest('#2b6fc2', [-16, 0, 16], 14),
    eyes: { apart: 17, y: 108, size: 7, white: '#ffffff' },
  }),
  owl: bird({
    background: '#d5d2ec',
    colour: '#9a6b43',
    head: { width: 54, height: 52 },
    beak: shortBeak(gold, rust, { y: 112, size: 0.75 }),
    behind:
      earTufts('#7a5030', { apart: 38, y: 52 }) + both(shape('M46 92Q40 50 52 42Q64 60 84 62Z', '#7a5030')),
    marks:
      eyeRings('#f0dcbb', { size: 27, apart: 25 }) +
      spots('#7a5030', [
        [84, 146, 4],
        [100, 150, 4],
        [116, 146, 4],
      ]),
    eyes: { size: 13, apart: 25 },
  }),
  'snowy-owl': bird({
    background: '#a8c6e2',
    colour: '#fbfaf6',
    head: { width: 56, height: 52 },
    beak: shortBeak('#4a4a55', '#1d1d24', { y: 114, size: 0.65 }),
    marks: spots('#a3a3ad', [
      [70, 70, 4],
      [86, 62, 4],
      [114, 62, 4],
      [130, 70, 4],
      [100, 70, 4],
      [56, 86, 4],
      [144, 86, 4],
    ]),
    eyes:
      eyeRings('#f2b632', { apart: 24, y: 100, size: 13 }) +
      both(oval(76, 100, 6.5, 8, '#1d1a1a') + oval(74, 97, 2.4, 2.4, '#ffffff')),
  }),
  eagle: bird({
    background: '#bcdcef',
    colour: '#fbf8f1',
    beak: hookedBeak(gold, rust, { y: 114 }),
    behind: shape('M24 204Q30 128 100 128Q170 128 176 204Z', '#5b3d2b'),
    marks: both(line('M58 84L88 92', '#cfc8ba', 7)),
    eyes: { apart: 26, y: 100, size: 7 },
  }),
  parrot: bird({
    background: '#fbe3a4',
    colour: '#dc3f35',
    beak: hookedBeak('#f6ead2', '#6b5b45', { y: 108, size: 1.1 }),
    behind: both(oval(42, 158, 20, 40, '#2f7fd0', 20)),
    marks: eyePatches('#ffffff', { apart: 28, y: 98, width: 18, height: 19, turn: 0 }),
    eyes: { apart: 27, y: 98, size: 7 },
  }),
  cockatoo: bird({
    background: '#c4e6da',
    colour: '#fdfcf8',
    beak: hookedBeak('#55555f', '#2a2a32', { y: 110, size: 0.85 }),
    behind: crest('#f8d24a', [-40, -20, 0, 20, 40], 32),
  }),
  toucan: bird({
    background: '#cbe9c6',
    colour: '#2c2c34',
    beak: bigBeak('#f6a42c', '#2c2c34', '#dc4a2f'),
    marks: lowerFace('#fdf6dc', { y: 130, rise: 30 }),
    eyes: { apart: 32, y: 92, size: 7, white: '#5fb6e8' },
  }),
  penguin: bird({
    background: '#b9dcf0',
    colour: '#34394a',
    head: { width: 52, height: 52 },
    beak: shortBeak(orange, rust, { y: 114, size: 0.85 }),
    marks: both(oval(78, 112, 27, 32, '#fdfcf8')) + oval(100, 144, 40, 24, '#fdfcf8'),
  }),
  puffin: bird({
    background: '#cfe3e0',
    colour: '#2c2c34',
    beak: bigBeak('#f0813a', '#dc4a2f', '#f8d86a', { length: 50, width: 19, y: 108 }),
    marks: both(oval(74, 104, 27, 30, '#fdfcf8')),
    eyes: { apart: 27, y: 98, size: 7 },
  }),
  flamingo: bird({
    background: '#cdeaf0',
    colour: '#f58ea0',
    head: small,
    beak:
      shape('M84 96Q100 82 116 96Q118 116 104 138Q98 146 94 136Q82 116 84 96Z', '#fbe3df') +
      shape('M88 122Q100 126 113 120Q108 136 102 142Q97 144 94 136Z', dark),
    behind: both(oval(56, 190, 44, 34, '#f27a90', 10)) + neck('#f58ea0', 12),
    eyes: { apart: 21, y: 84, size: 6 },
  }),
  pelican: bird({
    background: '#f8d8c0',
    colour: '#fbf8f1',
    head: { width: 38, height: 38, y: 86 },
    beak:
      shape('M72 100Q100 84 128 100Q134 150 100 182Q66 150 72 100Z', '#f6a83e') +
      line('M100 96v78', '#d97f1c', 5),
    behind: neck('#f1ece1'),
    eyes: { apart: 23, y: 80, size: 7 },
  }),
  crane: bird({
    background: '#dce7b8',
    colour: '#fdfcf8',
    head: { width: 34, height: 36, y: 92 },
    beak: longBeak('#8a8f7a', { y: 104, length: 52 }),
    behind: neck('#3a3a42', 13),
    marks:
      shape('M60 40H140V72Q100 84 60 72Z', '#d8403a') + both(shape('M60 110Q78 104 84 130H56Z', '#3a3a42')),
    eyes: { apart: 20, y: 88, size: 6 },
  }),
  ostrich: bird({
    background: '#f7dfb2',
    colour: '#c9b09c',
    head: { width: 38, height: 34, y: 84 },
    beak: flatBill('#e8a06a', '#a8643a', { y: 104, width: 24, height: 12 }),
    behind:
      both(oval(52, 196, 46, 32, '#3a3a42')) + neck('#d9c2ae', 12) + crest('#8a7462', [-30, -10, 10, 30], 12),
    eyes: { apart: 24, y: 78, size: 9 },
  }),
  hummingbird: bird({
    background: '#f8d3dd',
    colour: '#2f9a72',
    head: { width: 40, height: 40, y: 96 },
    beak: longBeak('#34343c', { y: 104, length: 72, width: 4.5 }),
    behind: both(oval(40, 110, 40, 15, '#8fd6c2', -34) + oval(44, 124, 30, 11, '#6fc0aa', -12)),
    marks: shape('M50 116Q100 108 150 116V150H50Z', '#d83f6a'),
    eyes: { apart: 22, y: 90, size: 7 },
  }),
  kingfisher: bird({
    background: '#fbe0b4',
    colour: '#1f82c4',
    beak: longBeak('#34343c', { y: 108, length: 60, width: 8 }),
    marks:
      lowerFace('#f08a3a', { y: 116, rise: 6 }) +
      both(oval(62, 122, 9, 8, '#ffffff')) +
      spots('#7cc4ee', [
        [80, 72, 3],
        [92, 68, 3],
        [108, 68, 3],
        [120, 72, 3],
        [100, 78, 3],
      ]),
    blush: false,
  }),
  robin: bird({
    background: '#d0e2ee',
    colour: '#8a7258',
    beak: shortBeak('#4a4238', '#2a241e', { y: 110, size: 0.65 }),
    head: { width: 52, height: 48 },
    marks: shape('M48 170Q44 92 100 88Q156 92 152 170Z', '#ec6a35'),
  }),
  'bird-of-paradise': bird({
    background: '#cdebd8',
    colour: '#f6c344',
    beak: shortBeak('#c3d4e6', '#7a8ea5', { y: 112, size: 0.8 }),
    behind: both(
      line('M74 130Q20 140 22 70Q24 42 48 34M80 140Q40 176 16 140', '#e2662c', 9) +
        line('M70 124Q36 116 40 74', '#f49a4a', 7),
    ),
    marks: shape('M40 104Q100 92 160 104V170H40Z', '#2f9a72'),
  }),
  crow: bird({
    background: '#e3d5ef',
    colour: '#34343e',
    beak: shortBeak('#55555f', '#1d1d24', { y: 110, size: 1.25 }),
    eyes: { apart: 25, y: 94, white: '#6a6a78', size: 7 },
  }),
  woodpecker: bird({
    background: '#dbe6b4',
    colour: '#fbf8f1',
    beak: longBeak('#55555f', { y: 108, length: 42, width: 9 }),
    behind: crest('#dc3f35', [-26, -9, 9, 26], 22),
    marks:
      shape('M40 40H160V78Q100 92 40 78Z', '#dc3f35') + both(line('M40 112Q66 108 84 130', '#34343c', 11)),
  }),
}
