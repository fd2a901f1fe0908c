/*
 * Composes a wide strip as one string of SVG: sky, hills, trees, flowers and lights around a row
 * of companions. The figures are prepared first, because their places arrive asynchronously; the
 * rest is then joined in painting order, later parts covering earlier ones. Positions are plain
 * pixels, so another bannerSize needs new coordinates too.
 */
import { fade } from '../figure/colours.ts'
import { drawFigure } from '../figure/figure.ts'
import { placeFor } from '../figure/placeFor.ts'
import { dot, patch, placed } from '../figure/shapes.ts'
import { species } from '../species/all.ts'
import { blossom, cloud, spark, tree } from './scenery.ts'

export const bannerSize = { width: 1600, height: 320 }

/** Who waits on the hill, from left to right. The left third stays free for the title. */
const company: [name: string, x: number, y: number, size: number][] = [
  ['yingni', 640, 132, 0.2],
  ['rongtuan', 730, 246, 0.31],
  ['fuxiaozhua', 1010, 116, 0.22],
  ['fenglingmao', 850, 244, 0.33],
  ['baobao', 975, 250, 0.3],
  ['leitiaotutu', 1090, 244, 0.33],
  ['mianhuatang', 1200, 246, 0.33],
  ['yanzai', 1318, 248, 0.33],
  ['puchi', 1432, 250, 0.31],
  ['mitong', 1540, 254, 0.3],
]

export async function bannerDrawing(): Promise<string> {
  const { width, height } = bannerSize
  // Promise.all keeps the order of the table whichever place is ready first, so a later companion
  // is painted over an earlier neighbour.
  const friends = await Promise.all(
    company.map(async ([name, x, y, size]) => {
      const forms = species[name] ?? []
      const [youngest] = forms
      // A name without forms gives an empty string: a gap in the row and no error.
      if (!youngest) return ''
      const place = await placeFor(youngest, 1, forms.length)
      // Taking off 256 and 490 before scaling moves that point of the figure to 0 0, so x and y
      // from the table mean the same spot at any size.
      return placed(drawFigure(youngest, { ...place, x: place.x - 256, y: place.y - 490 }), x, y, size)
    }),
  )
  return [
    `<rect width="${width}" height="${height}" fill="${fade('#bfe4f7', '#fff0dc')}"/>`,
    dot(180, 60, 120, 120, '#fff6cf', { opacity: 0.6 }),
    ...[
      [470, 84, 150],
      [1240, 70, 170],
      [60, 200, 130],
      [860, 60, 110],
    ].map(([x = 0, y = 0, size]) => placed(cloud(size ?? 0), x, y)),
    patch('-40,230 300,190 700,226 1100,180 1640,216 1640,360,0 -40,360,0', '#cfe8b4'),
    ...[560, 600, 1145, 1380, 1490].map((x, index) => placed(tree(70 + (index % 2) * 20, '#a9d98f'), x, 214)),
    patch('-40,290 420,252 800,226 1200,222 1640,230 1640,360,0 -40,360,0', '#b4dc8c'),
    ...friends,
    ...[620, 790, 905, 1035, 1260, 1376, 1490].map((x, index) =>
      blossom(x, 276 + (index % 3) * 10, 12, index % 2 ? '#ffffff' : '#ffd9ea'),
    ),
    ...[
      [520, 60],
      [700, 50],
      [905, 96],
      [1120, 90],
      [1360, 120],
      [1500, 60],
      [590, 190],
    ].map(([x = 0, y = 0], index) => spark(x, y, 9 + (index % 3) * 3)),
  ].join('')
}
