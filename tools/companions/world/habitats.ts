/*
 * Builds the SVG scene behind a companion from a table of colours and small drawing functions.
 * habitatDrawing looks up the entry by name and paints from back to front: sky, light, clouds,
 * hills with scattered pieces, the landmark, and finally the sparks. The scatter is seeded by the
 * name, so a species gets the same scene at each run, while the hill shapes are shared by all
 * entries.
 */
import { seededRandom } from '../../art/garden/random.ts'
import { fade, mix } from '../figure/colours.ts'
import { dot, outline, patch, placed } from '../figure/shapes.ts'
import { star } from '../species/ornaments.ts'
import { landmarks } from './landmarks.ts'
import {
  birch,
  blossom,
  cloud,
  crystal,
  dandelion,
  isle,
  lantern,
  mushroom,
  peak,
  pine,
  reeds,
  spark,
  tree,
} from './scenery.ts'

export const habitatSize = { width: 1200, height: 800 }

interface Habitat {
  sky: [above: string, below: string]
  /** From the farthest hills to the meadow in front. */
  hills: [far: string, middle: string, near: string]
  light: 'sun' | 'moon' | 'stars'
  far: () => string
  near: () => string
}

/**
 * An entry needs a landmark of the same name too: without one the home is silently left out,
 * whereas a missing entry here throws.
 */
const habitats: Record<string, Habitat> = {
  lucai: {
    sky: ['#cfc3f2', '#ffd9d2'],
    hills: ['#d9c6ee', '#cbd8c4', '#b7d6a6'],
    light: 'sun',
    far: () => birch(150, '#e6cdf0'),
    near: () => blossom(0, 0, 18, '#f3dcff'),
  },
  mianhuatang: {
    sky: ['#bfe3ff', '#ffe3ef'],
    hills: ['#ffd6e6', '#f6e3f3', '#cdeccb'],
    light: 'sun',
    far: () => cloud(150, '#ffe3f0'),
    near: () => blossom(0, 0, 18, '#ffb3d0'),
  },
  fenglingmao: {
    sky: ['#a9e3e6', '#fff0d8'],
    hills: ['#b6dcd2', '#a8d8b4', '#b9dd94'],
    light: 'sun',
    far: () => pine(130, '#8cc7b0'),
    near: () => blossom(0, 0, 17, '#ffffff'),
  },
  leitiaotutu: {
    sky: ['#6f7bb8', '#c9cdf2'],
    hills: ['#8d95c9', '#9fb0c9', '#9cc4a4'],
    light: 'stars',
    far: () => peak(190, 190, '#8f97cc'),
    near: () => crystal(40, '#ffd63a'),
  },
  jinbeibei: {
    sky: ['#a6e0f2', '#fff1cf'],
    hills: ['#8fd3e6', '#7cc6de', '#ffe3ad'],
    light: 'sun',
    far: () => cloud(130),
    near: () => star(0, -8, 18, '#ff9a8a'),
  },
  haqiu: {
    sky: ['#b5dcf5', '#f2f7e4'],
    hills: ['#b9dcc4', '#b4dc9c', '#a9d683'],
    light: 'sun',
    far: () => tree(110, '#9fd39a'),
    near: () => dandelion(70, 6),
  },
  fuxiaozhua: {
    sky: ['#9fd0f5', '#ffe6e0'],
    hills: ['#b7cfe6', '#a9d3b9', '#9fd08c'],
    light: 'sun',
    // Lifted 190 above its foot so that it floats. The lift scales with the piece: at 0.75 it is
    // 142.5.
    far: () => placed(isle(150, '#a9dc8c') + tree(80, '#8fca85'), 0, -190),
    near: () => tree(70, '#8fca85'),
  },
  baobao: {
    sky: ['#b9a3d6', '#e9f2c4'],
    hills: ['#a9a6c9', '#a3bf94', '#8fb878'],
    light: 'moon',
    far: () => tree(130, '#9db98c', '#7d6a70'),
    near: () => reeds(90),
  },
  huahuagai: {
    sky: ['#ffc9c2', '#fff3d6'],
    hills: ['#f3c6b9', '#cfd9a4', '#a9d080'],
    light: 'sun',
    far: () => mushroom(150, '#f7a08e'),
    near: () => mushroom(54, '#f58bb0'),
  },
  nianying: {
    sky: ['#3f3158', '#a8577a'],
    hills: ['#5d4874', '#54466c', '#4d5a66'],
    light: 'moon',
    far: () => pine(190, '#5a4a74'),
    // A lantern is drawn around its middle, not up from its foot. At 0.7 its glow reaches 32.2
    // down, so lifting it by 40 keeps it off the ground.
    near: () => placed(lantern(0.7, '#e0525a'), 0, -40),
  },
  rongtuan: {
    sky: ['#c3e3f7', '#fff0d2'],
    hills: ['#e6dca4', '#cfdc92', '#b4d880'],
    light: 'sun',
    far: () => tree(120, '#d9cf7c'),
    near: () => blossom(0, 0, 18, '#ffffff'),
  },
  mitong: {
    sky: ['#5f5cae', '#e3b6e6'],
    hills: ['#8f86cf', '#a796d9', '#9fb3cf'],
    light: 'stars',
    far: () => crystal(150, '#a99bee'),
    near: () => crystal(54, '#f0a9dc', 8),
  },
  puchi: {
    sky: ['#8fcdf7', '#fff2cf'],
    hills: ['#c4e2f2', '#bfe0b4', '#b4dc8c'],
    light: 'sun',
    far: () => placed(isle(140, '#b9e29c'), 0, -200),
    near: () => blossom(0, 0, 18, '#ffd84d'),
  },
  yanzai: {
    sky: ['#ff9f7a', '#ffe3a4'],
    hills: ['#c9807a', '#b8766a', '#c99a74'],
    light: 'sun',
    far: () => peak(180, 120, '#b0706c', '#ffb36b'),
    near: () => crystal(44, '#ff8a4c', -6),
  },
  yingni: {
    sky: ['#4d5590', '#b9d3e6'],
    hills: ['#7c86b8', '#7f95b0', '#7fa394'],
    light: 'moon',
    far: () => pine(150, '#6f7fa6'),
    near: () => placed(lantern(0.62, '#ffe28a'), 0, -34),
  },
}

/**
 * The hill outlines run 60 past both sides and below the picture, so their edges don't show; a
 * larger habitatSize would need them redrawn.
 */
const farHills = outline('-60,470 120,410 330,450 560,390 800,450 1010,400 1260,450 1260,860,0 -60,860,0')
const middleHills = outline('-60,560 160,500 420,550 700,490 960,540 1260,490 1260,860,0 -60,860,0')
const nearHill = outline('-60,640 240,610 620,640 900,600 1260,640 1260,860,0 -60,860,0')

/** Where a species lives: its home to the right, and room in front for the companion. */
export function habitatDrawing(name: string): string {
  const habitat = habitats[name]
  if (!habitat) throw new Error(`"${name}" has no habitat.`)
  const { sky, hills, light, far, near } = habitat
  const { width, height } = habitatSize
  // The far pieces stand at 470, 492 and 514 in turn, at scales 0.75, 0.95 and 1.15, and the
  // middle hill painted after them can hide their feet. The near ones stand at 706, 738 and 770
  // and grow up to 1.4, so that lower ones look closer; they come after the landmark and may
  // overlap it.
  return [
    `<rect width="${width}" height="${height}" fill="${fade(...sky)}"/>`,
    lights[light](),
    ...clouds(light === 'sun' ? '#ffffff' : mix(sky[0], sky[1], 0.6)),
    hill(farHills, hills[0]),
    spots(name, 7, 30, 1170)
      .map((x, index) => placed(far(), x, 470 + (index % 3) * 22, 0.75 + (index % 3) * 0.2))
      .join(''),
    hill(middleHills, hills[1]),
    hill(nearHill, hills[2]),
    placed(landmarks[name]?.() ?? '', 860, 672, 1.75),
    spots(name + name, 9, 20, 1180)
      .map((x, index) => placed(near(), x, 706 + (index % 3) * 32, 0.9 + (index % 3) * 0.25))
      .join(''),
    sparks,
  ].join('')
}

const clouds = (colour: string) => [
  placed(cloud(230, colour), 290, 200),
  placed(cloud(150, colour), 560, 110),
  placed(cloud(190, colour), 1070, 190),
]

/** Places from left to right: uneven, and others for each species. */
function spots(name: string, count: number, from: number, to: number): number[] {
  // The letters become a seed: "haqiu" sums to 306171, which leaves 6198. The near pieces pass the
  // name twice, which gives another seed and so other places than the far ones.
  const random = seededRandom([...name].reduce((sum, letter) => sum * 7 + letter.charCodeAt(0), 1) % 99_991)
  // Seven places from 30 to 1170 make slots of about 163. With random between 0 and 1, the first
  // falls between 54 and 168: each keeps to the middle 70 percent of its slot, so neighbours stay
  // about 49 apart at least.
  const step = (to - from) / count
  return Array.from({ length: count }, (_, index) =>
    Math.round(from + (index + 0.15 + 0.7 * random()) * step),
  )
}

const hill = (path: string, colour: string) => patch(path, colour, { fill: fade(colour, colour) })

const lights: Record<Habitat['light'], () => string> = {
  sun: () => dot(190, 170, 130, 130, '#fff3c4', { opacity: 0.35 }) + dot(190, 170, 74, 74, '#fff6d8'),
  moon: () =>
    dot(190, 170, 110, 110, '#fff3d8', { opacity: 0.18 }) +
    patch('170,96,0.6 120,170 170,244,0.6 240,226,0.1 190,170 240,114,0.1', '#fff0c4') +
    nightSky(),
  stars: nightSky,
}

function nightSky(): string {
  // Fixed steps, not random ones, so the stars are alike in all night scenes: the first at 40 30,
  // the next at 237 113, with radii of 3, 4 and 5 in turn. The remainder by 360 keeps them above
  // the far hills, whose highest point is 390.
  return Array.from({ length: 26 }, (_, index) =>
    dot((index * 197 + 40) % 1200, (index * 83 + 30) % 360, 3 + (index % 3), 3 + (index % 3), '#fff6d8', {
      opacity: 0.8,
    }),
  ).join('')
}

/**
 * Joined once on loading and shared by all habitats; the sizes run 12, 16, 20 and begin again.
 */
const sparks = [
  [480, 330],
  [610, 420],
  [380, 440],
  [690, 270],
  [300, 330],
]
  .map(([x = 0, y = 0], index) => spark(x, y, 12 + (index % 3) * 4))
  .join('')
