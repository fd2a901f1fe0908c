/*
 * Describes the quiet movements as functions from a time between 0 and 1 to the fields of the pose
 * that they change. Liveliness comes from offsets: eyes, head, ears and tail use the same rhythm
 * at slightly different times. Times are shares of a movement, so changing its seconds stretches
 * all of these delays too.
 */
import type { Movement } from './movement.ts'
import { blink, swing, track, wave } from './time.ts'

export const idle: Record<string, Movement> = {
  breathe: {
    seconds: 2,
    // The head trails the breath by 0.04 of 2 seconds, which is 0.08 seconds.
    pose: (t) => ({
      squash: -0.014 * wave(t),
      nod: -3 * wave(t - 0.04),
      arms: [4 * wave(t), 4 * wave(t)],
      lids: blink(t, 0.62),
    }),
  },
  'ear-twitch': {
    seconds: 1.8,
    // The blink around 0.47 covers the moment when the gaze crosses from the left ear's side to
    // the right.
    pose: (t) => {
      const left = track(t, [0.14, 0], [0.2, 17], [0.26, -4], [0.32, 15], [0.4, 0])
      const right = track(t, [0.5, 0], [0.57, 16], [0.66, -3], [0.74, 0])
      return {
        ears: [left, right],
        head: track(t, [0.12, 0], [0.26, -4], [0.48, -3], [0.62, 4], [0.88, 0]),
        look: [track(t, [0.1, 0], [0.18, -5], [0.46, -5], [0.54, 5], [0.8, 5], [0.9, 0]), 0],
        lids: blink(t, 0.47, 0.86),
      }
    },
  },
  'look-around': {
    seconds: 2.2,
    pose: (t) => {
      // The eyes go first, and the head follows them.
      const eyes = track(t, [0.06, 0], [0.13, -9], [0.4, -9], [0.5, 9], [0.78, 9], [0.88, 0])
      // One value from -1 to 1 steers head, body and ears. Ears count outwards, so opposite signs
      // tilt both the same way, along with the head.
      const follow = track(t, [0.1, 0], [0.24, -1], [0.42, -1], [0.6, 1], [0.8, 1], [0.94, 0])
      return {
        look: [eyes, track(t, [0.5, 0], [0.6, -4], [0.76, -4], [0.86, 0])],
        head: 5 * follow,
        shift: 5 * follow,
        ears: [-5 * follow, 5 * follow],
        tail: -5 * track(t, [0.16, 0], [0.34, -1], [0.5, -1], [0.7, 1], [0.84, 1], [0.97, 0]),
        lids: blink(t, 0.45, 0.83),
      }
    },
  },
  stretch: {
    seconds: 2.2,
    pose: (t) => {
      // The arms rise while the squash turns from pressed to stretched, and the right ear runs
      // 0.02 behind the left so that they don't move as one.
      const up = track(t, [0.26, 0], [0.44, 1], [0.62, 1], [0.78, 0])
      return {
        squash: track(
          t,
          [0.18, 0.1],
          [0.3, 0.09],
          [0.46, -0.075],
          [0.62, -0.075],
          [0.78, 0.045],
          [0.88, -0.01],
          [0.95, 0],
        ),
        arms: [70 * up, 70 * up],
        ears: [
          track(t, [0.2, 8], [0.34, 10], [0.52, -6], [0.68, -4], [0.82, 8], [0.94, 0]),
          track(t, [0.22, 8], [0.36, 10], [0.54, -6], [0.7, -4], [0.84, 8], [0.95, 0]),
        ],
        tail: track(t, [0.3, 6], [0.52, -12], [0.68, -10], [0.86, 4], [0.96, 0]),
        lids: 1 - track(t, [0.24, 0], [0.32, 1], [0.64, 1], [0.74, 0]),
        mouth: track(t, [0.28, 0], [0.42, 1], [0.56, 0.9], [0.68, 0]),
        head: 4 * swing(track(t, [0.3, 0], [0.7, 1], [0.999, 1]), 1),
      }
    },
  },
  'tail-wag': {
    seconds: 1.8,
    // Lean, ears and dangle repeat the tail's swing 0.03, 0.05 and 0.07 later, like a motion
    // passing through the body. Laughing shows only while the lids are below 0.2.
    pose: (t) => ({
      tail: 17 * swing(t, 5),
      lean: 2.2 * swing(t - 0.03, 5),
      ears: [5 * swing(t - 0.05, 5), -5 * swing(t - 0.05, 5)],
      dangle: 4 * swing(t - 0.07, 5),
      laughing: true,
      lids: 1 - track(t, [0.2, 0], [0.28, 1], [0.72, 1], [0.8, 0]),
      mouth: track(t, [0.22, 0], [0.34, 0.7], [0.68, 0.7], [0.8, 0]),
    }),
  },
}
