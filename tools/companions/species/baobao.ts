/*
 * Builds two forms of a green creature from SVG shapes listed from back to front. Halves are drawn
 * on the left and mirrored about x 256 by both, mirrored and symmetric. Shapes that a pose moves
 * are wrapped in part under the name of what moves them, and the rest stay with the body. The
 * small helpers for bubbles and toes are shared by both forms.
 */
import { face } from '../figure/face.ts'
import { type Figure, part } from '../figure/figure.ts'
import { ball, both, dot, mirrored, patch, solid, symmetric } from '../figure/shapes.ts'

const green = '#a9dc5c'
const violet = '#b05cc4'
const belly = '#f6f8cf'
const foam = '#e2b6f2'

/**
 * The highlight scales with the bubble and sits up and to the left: for a size of 34 it lies about
 * 12 from the centre each way.
 */
const bubble = (x: number, y: number, size: number) =>
  ball(x, y, size, size, foam, { rim: 5, opacity: 0.92 }) +
  dot(x - size * 0.34, y - size * 0.36, size * 0.24, size * 0.28, '#ffffff')

/**
 * The point given is the middle of the foot. Three tips reach down to y + 14, y + 20 and y + 14,
 * with notches at y + 10 between them.
 */
const toes = (x: number, y: number) =>
  solid(
    `${x - 22},${y - 14} ${x - 46},${y + 14},0.8 ${x - 20},${y + 10},0.4 ${x},${y + 20},0.8 ${x + 20},${y + 10},0.4 ${x + 46},${y + 14},0.8 ${x + 22},${y - 14}`,
    green,
  )

/**
 * Comes before the body in the drawing, which hides its lower part. Its top at 180 stands clear of
 * the body's top at 226.
 */
const eyeHill = ball(172, 238, 58, 58, green)

const froglet: Figure = {
  colour: green,
  drawing: [
    part(
      'tail',
      340,
      420,
      solid('310,380 400,400 450,350 488,330,0.4 476,410 410,456 310,460', green),
      patch('360,424 420,420 462,366,0.2 448,414 400,440', violet, { opacity: 0.5 }),
    ),
    both(toes(186, 462)),
    both(eyeHill),
    solid(symmetric('256,226 170,236 98,318 112,420 186,468 256,474'), green),
    patch(symmetric('256,356 176,366 154,416 200,456 256,462'), belly),
    both(dot(120, 300, 14, 18, violet) + dot(142, 272, 9, 9, violet)),
    dot(256, 256, 20, 14, violet),
    part('head', 256, 420, face(256, 246, { size: 1.4, gap: 60, chin: 56, glow: '#7b36a0', mouth: 'smile' })),
    part('dangle', 256, 230, bubble(266, 186, 34), bubble(314, 146, 16)),
  ],
}

const thigh =
  solid('116,360 60,400 58,460 110,480 176,470 180,390', green) +
  dot(96, 410, 16, 13, violet) +
  dot(126, 440, 10, 8, violet)

/**
 * The bubbles come first here and so lie behind the body, while the froglet has them last and in
 * front. Its arms are two separate parts, not one shape under both, because a pose gives each arm
 * its own angle. The head part carries the face, spots and throat, but not the hills under the
 * eyes.
 */
const frog: Figure = {
  colour: green,
  drawing: [
    part(
      'dangle',
      256,
      200,
      [
        [206, 128, 34],
        [306, 128, 34],
        [256, 104, 46],
        [214, 70, 15],
        [302, 62, 19],
      ]
        .map(([x = 0, y = 0, size = 0]) => bubble(x, y, size))
        .join(''),
    ),
    both(thigh),
    both(toes(108, 466)),
    both(ball(160, 178, 60, 60, green)),
    solid(symmetric('256,166 156,174 76,256 94,340 128,430 190,470 256,474'), green),
    part('armLeft', 150, 380, solid('138,360 146,440 176,474 204,440 196,370', green), toes(178, 466)),
    part(
      'armRight',
      362,
      380,
      mirrored(solid('138,360 146,440 176,474 204,440 196,370', green) + toes(178, 466)),
    ),
    part(
      'head',
      256,
      400,
      solid(symmetric('256,318 150,322 124,370 176,424 256,436'), foam),
      dot(206, 350, 20, 13, '#ffffff', { opacity: 0.7 }),
      both(dot(100, 246, 15, 19, violet) + dot(124, 216, 10, 10, violet) + dot(216, 190, 12, 9, violet)),
      dot(256, 206, 20, 15, violet),
      face(256, 186, { size: 1.32, gap: 72, chin: 78, glow: '#7b36a0', mouth: 'smile' }),
    ),
  ],
}

/**
 * The order counts: sheet.ts numbers the forms by their position.
 */
export const baobao: Figure[] = [froglet, frog]
