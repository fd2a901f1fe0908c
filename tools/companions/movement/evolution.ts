/*
 * Composes one frame of the change between two forms, for a time from 0 to 1. Only one form is
 * drawn at a time, and the swap happens under full light. Poses, light, glow and sparks all derive
 * from the same time and nothing is kept between calls, so a frame can be drawn on its own.
 */
import { drawFigure, type Figure, type Place } from '../figure/figure.ts'
import { type Pose, rest } from '../figure/pose.ts'
import { dot, middle, round } from '../figure/shapes.ts'
import { star } from '../species/ornaments.ts'
import { track } from './time.ts'

export const evolutionSeconds = 3.6

interface Stage {
  figure: Figure
  place: Place
}

/** The old form gathers light until it is nothing but light; the new form steps out of it and jumps for joy. */
export function evolution(from: Stage, to: Stage, time: number): string {
  // The swap has to stay between 0.4 and 0.52, where the light is held at 1, or the jump from one
  // form to the other would show. The burst peaks at the same moment.
  const change = 0.47
  const light = track(time, [0.12, 0], [0.4, 1], [0.52, 1], [0.68, 0])
  const burst = track(time, [0.36, 0], [change, 1], [0.66, 0])
  // The old form shrinks towards 0.7 of its size; the new one begins at about 0.55, overshoots to
  // 1.04 and settles at 1.
  const creature =
    time < change
      ? drawFigure(
          from.figure,
          grown(from.place, 1 - 0.3 * track(time, [0.36, 0], [change, 1])),
          gathering(time),
        )
      : drawFigure(
          to.figure,
          grown(to.place, 1 - track(time, [change - 0.001, 0.45], [0.6, -0.04], [0.66, 0])),
          joy(time),
        )
  // Later text is painted on top: the glow lies behind the creature, the sparks in front, and
  // neither is bleached by the light.
  return glow(burst) + lightened(creature, light) + arriving(time) + leaving(time)
}

/**
 * Only the size changes. A figure is scaled around its point on the floor, so its feet stay put.
 */
const grown = (place: Place, by: number): Place => ({ ...place, size: place.size * by })

function gathering(time: number): Pose {
  const strain = track(time, [0.1, 0], [0.3, 1], [0.999, 1])
  // This makes about 24 swings in the whole film, or one in three frames; a much faster tremble
  // would be lost between frames.
  const tremble = Math.sin(time * 150) * strain
  return {
    ...rest,
    squash: 0.07 * strain,
    shift: 3 * tremble,
    ears: [8 * strain, 8 * strain],
    lids: 1 - track(time, [0.06, 0], [0.12, 1], [0.999, 1]),
  }
}

function joy(time: number): Pose {
  // The hop leaves the ground when the squash is deepest, at 0.68, and lands at 0.84, just before
  // the second squash at 0.87. Moving one of these tracks means moving the other.
  const hop = track(time, [0.68, 0], [0.76, 1], [0.84, 0])
  const late = track(time, [0.7, -8], [0.78, 9], [0.83, 10], [0.89, -7], [0.97, 0])
  // Already 1 before the swap at 0.47, so the new form appears with laughing eyes, and they open
  // only after the landing.
  const happy = track(time, [0.46, 1], [0.88, 1], [0.95, 0])
  return {
    ...rest,
    hop,
    squash: track(
      time,
      [0.62, 0],
      [0.68, 0.11],
      [0.73, -0.06],
      [0.83, -0.03],
      [0.87, 0.09],
      [0.94, -0.01],
      [0.98, 0],
    ),
    ears: [late, late],
    tail: -late,
    dangle: late * 0.4,
    arms: [70 * hop, 70 * hop],
    laughing: true,
    lids: 1 - happy,
    mouth: happy * track(time, [0.6, 0], [0.7, 1], [0.88, 1], [0.95, 0]),
    blush: happy,
  }
}

/** Mixes each colour with that of light. */
const lightened = (drawing: string, light: number) =>
  light < 0.02
    ? drawing
    : `<filter id="light" x="-.1" y="-.1" width="1.2" height="1.2" color-interpolation-filters="sRGB"><feColorMatrix values="${[
        1, 0.97, 0.84,
      ]
        .map((share, channel) =>
          [0, 1, 2, 3, 4]
            .map((column) => round2(column === channel ? 1 - light : column === 4 ? light * share : 0))
            .join(' '),
        )
        .join(' ')} 0 0 0 1 0"/></filter><g filter="url(#light)">${drawing}</g>`

/**
 * One decimal, as for coordinates, would make light and opacity change in visible steps.
 */
const round2 = (value: number) => Math.round(value * 100) / 100

/**
 * The gradient is written out here because gradientsIn defines only names that begin with lit or
 * fade.
 */
const glow = (strength: number) =>
  strength < 0.02
    ? ''
    : `<radialGradient id="glow"><stop offset=".3" stop-color="#fff6cf" stop-opacity="${round2(strength * 0.9)}"/><stop offset="1" stop-color="#ffd98a" stop-opacity="0"/></radialGradient>${dot(
        middle,
        290,
        140 + 72 * strength,
        140 + 72 * strength,
        '#ffffff',
        { fill: 'url(#glow)' },
      )}`

/** Sparks that the creature has earned fly to it in a spiral. */
function arriving(time: number): string {
  return Array.from({ length: 14 }, (_, index) => {
    // Each spark sets out 0.018 after the one before and flies for 0.2: the first from 0.05 to
    // 0.25, the last from 0.284 to 0.484, around the swap.
    const way = (time - 0.05 - index * 0.018) / 0.2
    if (way <= 0 || way >= 1) return ''
    const angle = index * 2.4 + way * 2.6
    // The square makes sparks speed up as they near the creature: halfway they are still 172.5
    // away.
    const reach = 230 * (1 - way * way)
    return star(
      round(middle + Math.cos(angle) * reach),
      round(290 + Math.sin(angle) * reach * 0.86),
      round(9 + 9 * Math.sin(way * Math.PI)),
    )
  }).join('')
}

/** What it didn't need flies off again. */
function leaving(time: number): string {
  const way = (time - 0.5) / 0.34
  if (way <= 0 || way >= 1) return ''
  const fall = 60 * way * way
  return Array.from({ length: 12 }, (_, index) => {
    const angle = (index / 12) * 2 * Math.PI + 0.2
    // The root does the opposite of the square: sparks burst out fast and slow down, with half of
    // the extra 150 covered after a quarter of the way, while the fall gathers speed.
    const reach = 90 + 150 * Math.sqrt(way)
    return star(
      round(middle + Math.cos(angle) * reach),
      round(280 + Math.sin(angle) * reach * 0.86 + fall),
      round((index % 2 ? 20 : 13) * (1 - way)),
      index % 3 ? '#ffd84d' : '#ff9db5',
    )
  }).join('')
}
