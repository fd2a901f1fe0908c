/*
 * Turns a face and a pose into SVG text. Each feature is drawn around 0,0 and then placed relative
 * to the point between the eyes, so the last call of placed moves and resizes the whole face at
 * once. The pose picks between open and shut shapes and stretches them.
 */
import type { Pose } from './pose.ts'
import { dot, line, placed, round } from './shapes.ts'

const ink = '#3a2342'

/** Everybody has these eyes and these warm cheeks; only size, distance and the colour deep in the eye differ. */
export interface Face {
  kind: 'face'
  x: number
  y: number
  size: number
  /** From the middle to each eye. */
  gap: number
  glow: string
  mouth: 'cat' | 'smile' | 'beak' | 'none'
  /** How far the mouth lies below the eyes. */
  chin: number
  /** From the middle to each cheek. */
  cheeks: number
}

/**
 * A wider gap takes the cheeks along: 60 gives cheeks at 74, unless the look sets them itself. The
 * arguments x and y come last, so a look can't override them.
 */
export const face = (x: number, y: number, look: Partial<Face> = {}): Face => ({
  kind: 'face',
  size: 1,
  gap: 52,
  cheeks: (look.gap ?? 52) + 14,
  glow: '#8a5a9c',
  mouth: 'cat',
  chin: 30,
  ...look,
  x,
  y,
})

export function drawFace({ x, y, size, gap, glow, mouth, chin, cheeks }: Face, pose: Pose): string {
  const cheek = dot(0, 0, 23, 15, '#ff6f86', {
    fill: 'url(#cheek)',
    opacity: Math.min(1, round(0.75 + pose.blush * 0.2)),
  })
  const cheekSize = 1 + pose.blush * 0.08
  // The mouth follows the gaze sideways by 0.4 of its way, so the whole face seems to turn: a look
  // of 9 moves it by 3.6.
  return placed(
    [-1, 1]
      .map(
        (side) =>
          placed(cheek, side * cheeks, 35, cheekSize) +
          placed(eye(pose, glow), side * gap, 0) +
          brow(pose, side * gap, side),
      )
      .join('') + placed(mouths[mouth](pose), pose.look[0] * 0.4, chin),
    x,
    y,
    size,
  )
}

function eye({ lids, laughing, look }: Pose, glow: string): string {
  // Below 0.2 an open eye would be squeezed to a sliver, so a stroke takes its place.
  if (lids < 0.2) return line(laughing ? 'M-17 6q17 -25 34 0' : 'M-16 0q16 12 32 0', ink, 7.5)
  const [x, y] = look
  const open =
    dot(0, 0, 20, 26, ink) +
    dot(1, 11, 13, 11.5, glow, { opacity: 0.85 }) +
    dot(-6, -9, 7.5, 9, '#ffffff') +
    dot(7, 9, 3.6, 4.2, '#ffffff', { opacity: 0.85 })
  // Lids under 1 lower only the height, while lids above 1 enlarge both directions: 0.5 gives
  // radii of 20 and 13, 1.2 gives 24 and 31.2.
  return `<g transform="translate(${round(x)} ${round(y)}) scale(${Math.max(1, lids)} ${lids})">${open}</g>`
}

/**
 * The side mirrors the stroke so that the inner end is the lower one on both sides: at anger 1 it
 * lies at -20, the outer end at -42.
 */
const brow = ({ anger }: Pose, x: number, side: number) =>
  anger > 0.1
    ? line(`M${x - side * 20} ${-28 + anger * 8}L${x + side * 18} ${-34 - anger * 8}`, ink, round(anger * 7))
    : ''

/**
 * The width counts from the middle to a corner, the height from the corners down.
 */
const openMouth = (width: number, height: number) =>
  `<path d="M${-width} 0Q0 ${round(height * 0.35)} ${width} 0Q${width} ${height} 0 ${height}T${-width} 0Z" fill="#a8385a" stroke="${ink}" stroke-width="4" stroke-linejoin="round"/>` +
  dot(0, round(height * 0.74), width * 0.5, height * 0.2, '#ff93a3')

/**
 * A mouth up to 0.15 stays a line, and a smile of exactly 0 already draws the sulking bow. The
 * beak ignores the smile: its lower half drops behind the upper one, which is painted later.
 */
const mouths: Record<Face['mouth'], (pose: Pose) => string> = {
  cat: ({ mouth, smile }) =>
    mouth > 0.15
      ? openMouth(10 + 7 * mouth, 8 + 20 * mouth)
      : line(smile > 0 ? 'M-14 0q7 9 14 0q7 9 14 0' : 'M-12 6q12 -12 24 0', ink, 5.5),
  smile: ({ mouth, smile }) =>
    mouth > 0.15
      ? openMouth(10 + 8 * mouth, 8 + 20 * mouth)
      : line(smile > 0 ? 'M-12 0q12 13 24 0' : 'M-12 7q12 -12 24 0', ink, 5.5),
  beak: ({ mouth }) =>
    `<path d="M-15 ${round(5 + mouth * 3)}Q0 ${round(16 + mouth * 26)} 15 ${round(5 + mouth * 3)}Z" fill="#d9582f" stroke="#7d2c2c" stroke-width="5" stroke-linejoin="round"/><path d="M-20 5Q-10 -12 0 -12T20 5Q0 15 -20 5Z" fill="#ffa63d" stroke="#8a3a2c" stroke-width="5" stroke-linejoin="round"/>`,
  none: () => '',
}
