/*
 * Draws the whole map as one SVG string, from the sea up to the things that float above or around
 * the island. mapDrawing merges plants and homes into one list and sorts it by foot, so that lower
 * things overlap higher ones. Homes stand where places puts the markers, while coast, regions and
 * paths are fixed pixels. One seeded random stream feeds growth, then waves, then sparks, so the
 * order of those calls decides how the map looks.
 */
import { seededRandom } from '../../art/garden/random.ts'
import { line, outline, patch, placed, ruffled, solid } from '../figure/shapes.ts'
import { landmarks } from './landmarks.ts'
import { places } from './places.ts'
import { birch, blossom, cloud, isle, mushroom, peak, pine, reeds, spark, tree } from './scenery.ts'

export const mapSize = { width: 1920, height: 1080 }

const coast = outline(
  '120,300 160,180 320,110 500,150 620,70 820,50 940,120 970,240 1090,290 1230,220 1420,190 1550,290 1530,450 1410,550 1270,620 1180,720 1060,740 1000,690 930,715 870,690 800,770 720,890 540,950 350,900 220,810 140,680 190,560 250,470 160,400',
)

/** Ground of another colour around each home, and what grows there. */
const regions: [points: string, colour: string, grows: () => string, count: number][] = [
  ['110,300 200,150 360,150 390,280 330,400 200,390', '#d9a58c', () => peak(70, 54, '#b98078', '#e7c4b0'), 7],
  ['520,170 640,90 840,80 910,180 800,250 620,250', '#b9c0e4', () => peak(84, 70, '#9aa3d0'), 9],
  ['580,300 720,260 880,300 860,400 700,430 590,390', '#d6c6f2', () => birch(66, '#c9b4f0'), 10],
  ['170,560 300,520 430,580 420,700 250,700 180,660', '#e6cdea', () => birch(74, '#dcb6e2'), 16],
  ['270,720 380,690 480,730 450,830 330,840', '#f3d1bd', () => mushroom(44, '#f4827f'), 9],
  ['480,760 620,740 700,800 640,900 520,910', '#b7c98f', () => reeds(46), 10],
  ['1160,330 1300,250 1480,260 1500,420 1380,520 1210,480', '#a99fc4', () => pine(84, '#7d7099'), 22],
  ['690,470 820,420 1040,430 1120,560 1020,650 800,640', '#c9e79d', () => tree(58, '#9bd081'), 14],
  ['400,400 560,390 700,480 680,600 500,620 420,520', '#c4e59a', () => tree(64, '#8fca85'), 15],
  ['600,640 780,640 800,720 700,840 600,780', '#cfe9a4', () => blossom(0, 0, 13, '#fff3f7'), 12],
  ['880,280 1000,290 1140,330 1180,400 1040,420 900,400', '#c9e79d', () => tree(60, '#a4d684'), 11],
  ['1060,600 1240,520 1380,540 1200,690 1080,710', '#d6ecaa', () => blossom(0, 0, 13, '#ffe27a'), 12],
]

/** Companion Planet: under each marker stands the home of its species. */
export function mapDrawing(): string {
  const { width, height } = mapSize
  const things = [...growth(), ...homes()].sort((one, other) => one.y - other.y)
  // A stroke lies half on each side of the coast: the one of 96 gives 48 of pale water, the one of
  // 44 gives 22 of sand, and the grass covers their inner halves. The clip sits outside the blur,
  // so the softened ground colours cannot run into the sea. Waves come before the land, which
  // hides those beneath it.
  return `<linearGradient id="sea" x2="1" y2="1"><stop stop-color="#a8e4e4"/><stop offset=".55" stop-color="#8fd0e6"/><stop offset="1" stop-color="#7fb6e2"/></linearGradient>
<filter id="soft" x="-.2" y="-.2" width="1.4" height="1.4"><feGaussianBlur stdDeviation="16"/></filter>
<clipPath id="land"><path d="${coast}"/></clipPath>
<rect width="${width}" height="${height}" fill="url(#sea)"/>${waves()}
<path d="${coast}" fill="none" stroke="#ffffff" stroke-width="96" stroke-linejoin="round" opacity=".22"/>
<path d="${coast}" fill="#ffe9c2" stroke="#ffe9c2" stroke-width="44" stroke-linejoin="round"/>
<path d="${coast}" fill="#b9de93"/>
<g clip-path="url(#land)"><g filter="url(#soft)">${regions.map(([points, colour]) => patch(points, colour)).join('')}</g></g>
${paths}${things.map(({ drawing }) => drawing).join('')}${sky()}${offshore()}${sparks()}`
}

/**
 * Shared by the whole module and not reset: a second mapDrawing in the same run would give other
 * plant sizes and waves, and a changed count in regions shifts what is drawn from it afterwards.
 */
const random = seededRandom(38)
const between = (low: number, high: number) => low + random() * (high - low)
const at = (name: string): [number, number] => {
  // Percent to pixels: 50 50 becomes 960 540. A name without a place lands in the upper left
  // corner, without an error.
  const [x, y] = places[name] ?? [0, 0]
  return [(x / 100) * mapSize.width, (y / 100) * mapSize.height]
}

interface Thing {
  y: number
  drawing: string
}

/**
 * Left out of homes because sky draws them on flying islands; a name added here needs its own
 * lines there.
 */
const inTheSky = ['fuxiaozhua', 'puchi']

const homes = (): Thing[] =>
  Object.entries(landmarks)
    .filter(([name]) => !inTheSky.includes(name))
    .map(([name, draw]) => {
      const [x, y] = at(name)
      // The foot is 12 below the marker, and the same y serves for sorting. A home 240 wide
      // becomes about 134 wide at 0.56 and 192 at 0.8.
      return {
        y: y + 12,
        drawing: placed(draw(), x, y + 12, name === 'yanzai' || name === 'leitiaotutu' ? 0.8 : 0.56),
      }
    })

/** Trees and the like, but none where a home stands. */
const growth = (): Thing[] =>
  regions.flatMap(([points, , grows, count]) => {
    const corners = points.split(' ').map((point) => point.split(',').map(Number))
    const [left, right] = range(corners.map(([x = 0]) => x))
    const [top, bottom] = range(corners.map(([, y = 0]) => y))
    // The filter runs after all pieces are made, so a moved marker drops some plants without
    // shifting the random numbers of the rest. It keeps free an oval centred 24 above each marker,
    // 84 to the sides and 70 up and down.
    return Array.from({ length: count }, (_, index) => {
      // As the seeds of a sunflower, so that nothing grows in heaps.
      const angle = index * 2.4
      // The root spreads the pieces evenly over the area, and 0.46 keeps them inside the box
      // around the points. With 7 pieces the first has a reach of 0.123, so in a box 280 wide it
      // stands 34 right of the middle.
      const reach = Math.sqrt((index + 0.5) / count) * 0.46
      const x = (left + right) / 2 + Math.cos(angle) * reach * (right - left)
      const y = (top + bottom) / 2 + Math.sin(angle) * reach * (bottom - top)
      return {
        x,
        y,
        drawing: placed(grows(), Math.round(x), Math.round(y), Math.round(between(80, 115)) / 100),
      }
    }).filter(({ x, y }) =>
      Object.keys(places).every((name) => Math.hypot(at(name)[0] - x, (at(name)[1] - 24 - y) * 1.2) > 84),
    )
  })

const range = (values: number[]): [number, number] => [Math.min(...values), Math.max(...values)]

/**
 * Dashes of 2 with round ends look like dots, 22 apart. The route does not follow places when a
 * marker moves.
 */
const paths = `<path d="M260 300Q420 420 560 380T806 500Q900 560 960 530T1060 610M806 500Q760 400 730 360T740 200M350 670Q430 720 570 800M350 670Q560 560 806 500M430 760Q400 720 350 670M1060 610Q1180 520 1300 450T1380 340M920 650Q930 600 900 560" fill="none" stroke="#fff3d6" stroke-width="9" stroke-linecap="round" stroke-dasharray="2 20"/>`

const waves = () =>
  Array.from({ length: 90 }, () => {
    const wide = Math.round(between(12, 26))
    // The t mirrors the first curve, so a wave is a crest and a trough: with wide 24 it spans 48.
    return line(
      `M${Math.round(between(0, mapSize.width))} ${Math.round(between(0, mapSize.height))}q${wide / 2} ${-wide / 3} ${wide} 0t${wide} 0`,
      '#ffffff',
      4,
    )
  })
    .join('')
    .replace(/^(.*)$/s, '<g opacity=".38">$1</g>')

/** Two islands that fly, each with its home. */
function sky(): string {
  const [treeX, treeY] = at('fuxiaozhua')
  const [nestX, nestY] = at('puchi')
  // Each island comes before its home and shares most of its offset from the marker, so move the
  // two together.
  return (
    placed(isle(230, '#a9dc8c'), nestX + 78, nestY + 46) +
    placed(landmarks.puchi?.() ?? '', nestX + 70, nestY + 46, 0.6) +
    placed(isle(230, '#9fd68c'), treeX - 56, treeY + 52) +
    placed(landmarks.fuxiaozhua?.() ?? '', treeX - 56, treeY + 52, 0.62) +
    placed(cloud(170), 960, 70) +
    placed(cloud(120), 1330, 176)
  )
}

const offshore = () =>
  [
    placed(
      solid(ruffled(0, 0, 92, 40, 6, 0.08), '#ffe9c2', { rim: 0 }) +
        solid(ruffled(0, -6, 70, 28, 6, 0.08), '#b9de93', { rim: 0 }) +
        placed(tree(70, '#8fce8a'), -22, -4) +
        placed(tree(54, '#a9dc8c'), 26, 2),
      1660,
      640,
    ),
    placed(
      solid(ruffled(0, 0, 70, 30, 5, 0.08), '#ffe9c2', { rim: 0 }) + placed(tree(60, '#9bd081'), 0, 0),
      1250,
      900,
    ),
    boat(1500, 800),
    whale(980, 900),
    compass(1760, 920),
    placed(cloud(190), 1770, 420),
    placed(cloud(150), 90, 960),
    placed(cloud(130), 60, 120),
  ].join('')

/** Its sail is a written page. */
const boat = (x: number, y: number) =>
  placed(
    solid('-8,-16,0 -6,-128,0.3 66,-112,0.3 60,-24,0.3', '#fffaf0', { rim: 5 }) +
      line('M10 -104l40 6M10 -84l40 5M10 -64l38 4M10 -44l24 2', '#b9a9c4', 5) +
      solid('-70,-14,0.3 70,-14,0.3 44,26,0.6 -44,26,0.6', '#e58a6a', { rim: 6 }),
    x,
    y,
  )

const whale = (x: number, y: number) =>
  placed(
    line('M-20 -58q-4 -30 -26 -30M-16 -58q4 -30 26 -30', '#ffffff', 7) +
      solid(
        '-92,10,0.6 -70,-42 -10,-56 50,-30 84,-24 96,-66,0.4 118,-50,0.6 138,-64,0.4 128,-20 80,14,0.6',
        '#6fa3dc',
        { rim: 6 },
      ) +
      patch('-84,8,0.4 -60,-8 0,-10 50,10,0.4', '#eaf6ff') +
      line('M-52 -20v7', '#3a2342', 8),
    x,
    y,
  )

/**
 * The long needles cover the short ones. A turn of 0 is falsy, which colours just the upward
 * needle red.
 */
const compass = (x: number, y: number) =>
  placed(
    `<circle r="84" fill="#fff6e0" opacity=".5"/><circle r="70" fill="none" stroke="#ffffff" stroke-width="6"/>` +
      [45, 135, 225, 315]
        .map((turn) => placed(patch('0,-52,0 -12,0,0 12,0,0', '#8fb4dc'), 0, 0, 1, turn))
        .join('') +
      [0, 90, 180, 270]
        .map((turn) => placed(patch('0,-96,0 -15,0,0 15,0,0', turn ? '#5c86bd' : '#f0756f'), 0, 0, 1, turn))
        .join(''),
    x,
    y,
  )

/** Lights that drift to the shore from another world. */
const sparks = () =>
  Array.from({ length: 26 }, (_, index) => {
    // Runs from 0 to 1 because 25 is one less than the count. Halfway, a light is near 1537 419:
    // the power of 0.8 makes the trail fall faster at first than a straight line, which would give
    // 370.
    const way = index / 25
    const x = 1900 - way * 660 + Math.sin(way * 9) * 34 + between(-16, 16)
    const y = 40 + way ** 0.8 * 660 + between(-20, 20)
    return spark(Math.round(x), Math.round(y), Math.round(between(9, 17)))
  }).join('')
