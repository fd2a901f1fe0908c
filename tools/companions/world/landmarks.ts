/*
 * Draws the home of each species as a string of SVG, from a table of functions keyed by species
 * name. The ground is at y 0, and up is negative. Parts are joined with plus, and later ones cover
 * earlier ones, so the order within an entry is part of the picture. The helpers below the table
 * are constants, so an entry can use them when it is called, but not while the module is still
 * loading.
 */
import { fade } from '../figure/colours.ts'
import { ball, dot, line, patch, placed, ruffled, solid } from '../figure/shapes.ts'
import { star } from '../species/ornaments.ts'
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
  pool,
  reeds,
  tree,
} from './scenery.ts'

/** The home of each species, about 240 wide, standing on the point 0 0: small on the map, large in its habitat. */
export const landmarks: Record<string, () => string> = {
  // The stars come last and sit at the edge of the tallest birch's crown.
  lucai: () =>
    placed(birch(190, '#cdb4ec'), -70, -8) +
    placed(birch(230, '#e8b7dc'), 6, -14) +
    placed(birch(170, '#b9e4dc'), 78, -4) +
    star(40, -250, 14) +
    star(-34, -226, 10),

  // The tallest tree is last, so it stands in front of the two beside it.
  mianhuatang: () =>
    sweetTree(-62, 150, '#a9dcff') + sweetTree(64, 130, '#ffc1da') + sweetTree(0, 210, '#ffb3d0'),

  // The roof follows the pillars because it hides their tops, which end at -112. The chimes come
  // after it and hang from -100.
  fenglingmao: () =>
    solid('-104,0,0.2 -96,-18,0.2 96,-18,0.2 104,0,0.2', '#e9d6c4', { rim: 5 }) +
    [-70, 70]
      .map((x) =>
        solid(`${x - 8},-16,0.2 ${x - 7},-112,0.2 ${x + 7},-112,0.2 ${x + 8},-16,0.2`, '#e5655f', { rim: 5 }),
      )
      .join('') +
    solid(
      '0,-196,0.2 -40,-146 -128,-112,0.2 -112,-96,0.3 0,-108 112,-96,0.3 128,-112,0.2 40,-146',
      '#4fb3b0',
      { rim: 6 },
    ) +
    ball(0, -200, 10, 10, '#ffcf5a', { rim: 4 }) +
    [-44, 0, 44].map((x) => chime(x, -100)).join(''),

  // The cloud's base lies at -160, so painted last it hides the top of the bolt, which starts at
  // -176.
  leitiaotutu: () =>
    placed(peak(170, 170, '#8d95c4'), -34, 0) +
    placed(peak(140, 130, '#a3abd6'), 52, 0) +
    solid('6,-176,0.1 34,-176,0.1 24,-136,0.1 48,-138,0.1 2,-66,0.1 12,-112,0.1 -10,-110,0.1', '#ffd63a', {
      rim: 5,
    }) +
    placed(cloud(190, '#7f88bd'), 14, -160),

  // Each rib runs from near the middle out to its own x: for 70 it starts at 16.8 -30 and ends at
  // 70 -108, inside the shell's edge. The ball comes later and covers the place where the ribs
  // meet.
  jinbeibei: () =>
    solid(ruffled(0, -4, 130, 26, 6, 0.05), '#ffe7b8', { rim: 5 }) +
    solid(
      '0,-176,0.8 -34,-166,0.8 -70,-146,0.8 -96,-108,0.8 -98,-66,0.8 -30,-14 30,-14 98,-66,0.8 96,-108,0.8 70,-146,0.8 34,-166,0.8',
      '#ffc24a',
      {
        fill: fade('#ffe58a', '#ff9a5c'),
        rim: 6,
      },
    ) +
    [-70, -36, 0, 36, 70]
      .map((x) => line(`M${x * 0.24} -30L${x} ${-150 + Math.abs(x) * 0.6}`, '#c77a45', 5))
      .join('') +
    ball(0, -28, 22, 22, '#fbeff6', { rim: 5 }) +
    star(-96, -8, 17, '#ff9a8a'),

  haqiu: () =>
    placed(dandelion(190, -16), -12, 0) +
    placed(dandelion(130, 18), 62, 0) +
    placed(dandelion(118, -14), -74, 0) +
    [
      [70, -190],
      [108, -160],
      [132, -206],
      [96, -232],
    ]
      .map(([x = 0, y = 0]) => line(`M${x} ${y}l-8 14`, '#a9b8a0', 3) + dot(x, y, 7, 6, '#ffffff'))
      .join(''),

  // The trunk ends at -200, behind the big crown, which reaches down to about -172.
  fuxiaozhua: () =>
    solid('-26,6 -20,-120 -14,-200 14,-200 20,-120 28,6', '#b07a68', { rim: 6 }) +
    solid(ruffled(0, -232, 100, 60, 8, 0.1), '#7fc08a', { rim: 6 }) +
    solid(ruffled(-62, -150, 54, 30, 6, 0.1), '#93cf97', { rim: 5 }) +
    solid(ruffled(66, -110, 50, 28, 6, 0.1), '#8ac891', { rim: 5 }) +
    ball(0, -70, 17, 21, '#6a4550', { rim: 5 }),

  // A bubble's highlight follows its size: for the first, of 22, it lies 6.6 left of the middle
  // and 7.7 above it, with a radius of 5.3.
  baobao: () =>
    placed(pool(240, '#b184d8'), 0, -10) +
    placed(reeds(110), -92, -14) +
    placed(reeds(80), 100, -8) +
    solid(ruffled(-30, -4, 34, 12, 4, 0.06), '#8fce62', { rim: 4 }) +
    solid(ruffled(44, -14, 28, 10, 4, 0.06), '#8fce62', { rim: 4 }) +
    [
      [4, -40, 22],
      [40, -78, 15],
      [-34, -74, 12],
      [14, -112, 10],
      [58, -36, 10],
    ]
      .map(
        ([x = 0, y = 0, size = 0]) =>
          ball(x, y, size, size, '#e2b6f2', { rim: 4, opacity: 0.9 }) +
          dot(x - size * 0.3, y - size * 0.35, size * 0.24, size * 0.24, '#ffffff'),
      )
      .join(''),

  huahuagai: () =>
    placed(mushroom(130, '#ffb25c'), 74, 0) +
    placed(mushroom(200, '#f4696f'), -8, 0) +
    placed(mushroom(96, '#f58bb0'), -88, 0) +
    blossom(-48, -8, 17, '#ffffff') +
    blossom(42, -6, 15, '#ffe27a') +
    blossom(112, -4, 13, '#ffd9ea'),

  // The yellow dots must follow the dark opening, or it would cover them. The rock peaks at about
  // -142, so the pines, 190 and 160 high, show above it.
  nianying: () =>
    placed(pine(190, '#5f4f78'), -92, 0) +
    placed(pine(160, '#6c5a86'), 96, 0) +
    solid('-96,0,0.3 -84,-80 -30,-142 34,-140 84,-84 98,0,0.3', '#8a7597', { rim: 6 }) +
    patch('-44,0,0.2 -40,-56 0,-92 40,-56 44,0,0.2', '#38284a') +
    dot(-13, -40, 5, 6, '#ffd36b') +
    dot(13, -40, 5, 6, '#ffd36b') +
    placed(lantern(0.8, '#e0525a'), -66, -40) +
    placed(lantern(0.8, '#e0525a'), 66, -40),

  // The outer two lines are shorter, 66 against 82, to stay within the round door.
  rongtuan: () =>
    solid('-116,0,0.3 -100,-76 -36,-128 40,-126 102,-72 116,0,0.3', '#a9d67c', { rim: 6 }) +
    ball(0, -44, 42, 44, '#d59a68', { rim: 6 }) +
    dot(16, -42, 6, 6, '#ffe27a') +
    line('M-22 -78V-12M0 -86V-4M22 -78V-12', '#a86f48', 4) +
    solid('58,-104,0.3 60,-146,0.3 82,-146,0.3 82,-88,0.3', '#e08a6a', { rim: 5 }) +
    blossom(-76, -30, 15, '#ffffff') +
    blossom(76, -24, 15, '#ffb9c8') +
    placed(cloud(40, '#ffffff', 4), 80, -160),

  // The ring tilts about its own centre, 0 -206, which is written twice: move both together. The
  // ball is painted after it and hides its middle.
  mitong: () =>
    placed(crystal(140, '#b79bf0'), -52, 0, 1, -14) +
    placed(crystal(130, '#f0a9dc'), 56, 0, 1, 16) +
    placed(crystal(200, '#9a8cf2'), 0, 0) +
    `<ellipse cx="0" cy="-206" rx="66" ry="17" fill="none" stroke="#ffcf5c" stroke-width="7" transform="rotate(-14 0 -206)"/>` +
    ball(0, -214, 26, 26, '#ffcf5c', { rim: 5 }) +
    dot(2, -212, 9, 13, '#5a46b8'),

  // The bowl comes after the eggs and hides the lower ends of the outer two.
  puchi: () =>
    solid('-16,6 -10,-130 -48,-176,0.3 -34,-184,0.3 0,-150 34,-184,0.3 48,-176,0.3 12,-130 18,6', '#b98263', {
      rim: 6,
    }) +
    [
      [-26, -196],
      [4, -202],
      [30, -194],
    ]
      .map(([x = 0, y = 0]) => ball(x, y, 19, 25, '#fffbe9', { rim: 5 }))
      .join('') +
    solid('-74,-192,0.4 -50,-152 50,-152 74,-192,0.4 0,-176', '#d9a45c', { rim: 6 }) +
    line('M-56 -178L40 -160M-34 -164L58 -180M-10 -158L66 -188', '#9c6a3c', 4) +
    placed(tree(70, '#8fd08a'), -86, 2),

  // The lava starts at -170, just above the crater's edge at -168, so that it seems to spill over.
  yanzai: () =>
    solid('-130,0,0.3 -74,-100,0.6 -40,-168,0.3 40,-168,0.3 78,-98,0.6 130,0,0.3', '#a9706a', { rim: 6 }) +
    solid(
      '-42,-170,0.3 -20,-150,0.5 -28,-96,0.5 -10,-112,0.4 2,-60,0.5 14,-120,0.4 28,-104,0.5 24,-152,0.5 42,-170,0.3 0,-180',
      '#ff7a3c',
      { fill: fade('#ffd84a', '#ff5a3c'), rim: 5 },
    ) +
    placed(cloud(110, '#fff0e6'), 22, -196) +
    placed(cloud(70, '#ffe0cf'), 74, -236),

  // One outline goes up the outer side and back along the inner one, so the opening stays
  // unpainted and shows what lies behind.
  yingni: () =>
    solid(
      '-92,0,0.2 -88,-130,0.4 -50,-190 0,-204 50,-190 88,-130,0.4 92,0,0.2 56,0,0.2 54,-110,0.6 0,-158 -54,-110,0.6 -56,0,0.2',
      '#a3a9c9',
      { rim: 6 },
    ) +
    line('M-84 -60h22M-80 -104h22M64 -48h22M62 -92h22M-6 -202v40', '#7d83ab', 4) +
    placed(lantern(1.05, '#ffe28a'), 0, -98) +
    solid(ruffled(-78, -130, 26, 14, 5, 0.1), '#86b79a', { rim: 4 }) +
    solid(ruffled(64, -176, 24, 12, 5, 0.1), '#86b79a', { rim: 4 }) +
    dot(0, -8, 120, 15, '#e6ecff', { opacity: 0.6 }),
}

/**
 * Height sets the proportions and is not the exact top. For 210 the trunk ends at -126, hidden by
 * the lower crown around -151, and the upper crown reaches about -225.
 */
const sweetTree = (x: number, height: number, colour: string) =>
  placed(
    solid(`-7,4,0.3 -7,${-height * 0.6},0.3 7,${-height * 0.6},0.3 7,4,0.3`, '#fff1e2', { rim: 5 }) +
      [0.12, 0.28, 0.44].map((up) => line(`M-5 ${-height * up}l10 -9`, '#ff8fb4', 6)).join('') +
      solid(ruffled(0, -height * 0.72, height * 0.32, height * 0.24, 8, 0.12), colour, { rim: 5 }) +
      solid(ruffled(0, -height * 0.94, height * 0.18, height * 0.13, 6, 0.12), '#fff1f7', { rim: 5 }),
    x,
    0,
  )

/**
 * Here y is where the string starts. With -100 the bell is centred on -75 and covers both string
 * ends, and the strip hangs from -50 to -34.
 */
const chime = (x: number, y: number) =>
  line(`M${x} ${y}v14M${x} ${y + 34}v16`, '#f0605f', 3) +
  ball(x, y + 25, 13, 12, '#a5e6e2', { rim: 4 }) +
  patch(`${x - 5},${y + 50},0 ${x + 5},${y + 50},0 ${x + 5},${y + 66},0 ${x - 5},${y + 66},0`, '#fff0c9')

/** A landmark that floats in the sky, on an island of its own. */
export const afloat = (name: string, grass: string) =>
  isle(260, grass) + placed(landmarks[name]?.() ?? '', 0, -6, 0.9)
