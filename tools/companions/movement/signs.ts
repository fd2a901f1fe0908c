/*
 * Draws the signs as SVG strings that depend only on the time given. Hearts and steam go through
 * during, which turns clip time into a share from 0 to 1 and yields an empty string outside their
 * span; the exclamation mark sizes itself with track instead.
 */
import { ball, dot, outline, placed, solid } from '../figure/shapes.ts'
import { track } from './time.ts'

// What floats around a creature says at 36 px what its face can't. All of it is gone when a clip ends.

const during = (time: number, from: number, length: number, draw: (share: number) => string) =>
  time > from && time < from + length ? draw((time - from) / length) : ''

const faded = (opacity: number, drawing: string) =>
  `<g opacity="${Math.round(opacity * 20) / 20}">${drawing}</g>`

const heartShape = outline('0,-14,0 -22,-34 -44,-10 0,38,0.1 44,-10 22,-34')

/**
 * Grows until a fifth of its span, rises 84 in all, and fades over the last third.
 */
export const heart = (time: number, from: number, x: number, y: number, size: number) =>
  during(time, from, 0.42, (share) =>
    faded(
      Math.min(1, 3 - 3 * share),
      placed(
        solid(heartShape, '#ff7d98', { rim: 8 }),
        x + Math.sin(share * 7) * 9,
        y - share * 84,
        size * Math.min(0.8, share * 4),
      ),
    ),
  )

/**
 * Overshoots to 1.15 before settling at 1. The keys stay in order only if until is at least 0.2
 * after from.
 */
export const exclamation = (time: number, from: number, until: number) => {
  const size = track(time, [from, 0], [from + 0.08, 1.15], [from + 0.14, 1], [until - 0.06, 1], [until, 0])
  return size > 0.05
    ? placed(
        solid('-13,-62,0.6 13,-62,0.6 8,-6,0.6 -8,-6,0.6', '#ffc53d', { rim: 8 }) +
          ball(0, 18, 11, 11, '#ffc53d', { rim: 8 }),
        424,
        112,
        size,
        14,
      )
    : ''
}

/**
 * A side of -1 or 1 mirrors the puff about x 256 and sends it outwards.
 */
export const steam = (time: number, from: number, side: number) =>
  during(time, from, 0.24, (share) =>
    faded(
      Math.min(0.95, 2.4 - 2.4 * share),
      placed(
        ball(0, 0, 22, 19, '#f4eef6', { rim: 6 }) +
          ball(side * 20, -10, 15, 14, '#f4eef6', { rim: 6 }) +
          dot(side * 8, -4, 14, 11, '#f7f2f8'),
        256 + side * (130 + share * 56),
        150 - share * 40,
        0.8 + share * 0.7,
      ),
    ),
  )
