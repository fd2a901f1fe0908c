/*
 * Computes poses for five clips, keyed by name, from nothing but the share of the clip that has
 * passed, so moments can be asked for in any order. In each clip an envelope made with track rises
 * to 1 and falls back to 0 before the end. Other values are scaled by that envelope, follow a
 * swing, or have tracks of their own. Values that rest at 1, such as lids and smile, are written
 * as 1 less something. poseAt lays the partial pose over the resting one, while signs yields
 * separate drawings.
 */
import type { Movement } from './movement.ts'
import { exclamation, heart, steam } from './signs.ts'
import { blink, swing, track } from './time.ts'

export const interact: Record<string, Movement> = {
  happy: {
    seconds: 1.8,
    pose: (t) => {
      const hop = track(t, [0.13, 0], [0.27, 1], [0.41, 0], [0.5, 0], [0.61, 0.7], [0.73, 0])
      // Trails the jump: hop tops out at 0.27, this at 0.39 with 12. It drives the ears and
      // dangle, and the tail with the sign reversed.
      const late = track(
        t,
        [0.17, -9],
        [0.29, 9],
        [0.39, 12],
        [0.47, -9],
        [0.57, 2],
        [0.65, 9],
        [0.79, -7],
        [0.88, 3],
        [0.96, 0],
      )
      const joy = track(t, [0.1, 0], [0.2, 1], [0.76, 1], [0.88, 0])
      // The arms stay raised between the two jumps because joy carries them. At 0.41 hop is 0 and
      // joy is 1, which gives 75 * 0.55 = 41.25, against 75 at the top of the first jump.
      return {
        hop,
        // It crouches, stretches on its way up, and gives way where it lands.
        squash: track(
          t,
          [0.1, 0.13],
          [0.19, -0.07],
          [0.3, -0.02],
          [0.4, -0.04],
          [0.46, 0.13],
          [0.55, -0.05],
          [0.7, -0.03],
          [0.77, 0.09],
          [0.87, -0.02],
          [0.95, 0],
        ),
        ears: [late, late],
        dangle: late * 0.4,
        tail: -late * 1.1,
        arms: [75 * joy * (0.55 + 0.45 * hop), 75 * joy * (0.55 + 0.45 * hop)],
        laughing: true,
        lids: 1 - joy,
        mouth: joy,
        blush: joy,
      }
    },
  },
  shy: {
    seconds: 2,
    pose: (t) => {
      // The first key can hold 1 because track itself adds a 0 at time 0, so this climbs over the
      // first 0.18.
      const shy = track(t, [0.18, 1], [0.78, 1], [0.94, 0])
      const sway = swing(t, 2)
      // The lids take the lower of two limits: at 0.45 shy alone would hold them at 0.7, but the
      // blink shuts them to 0.
      return {
        lean: 3.4 * sway,
        squash: 0.035 * shy,
        head: -6 * shy + 2 * sway,
        nod: 5 * shy,
        look: [
          track(t, [0.14, -9], [0.42, -9], [0.48, 3], [0.6, 3], [0.68, -9], [0.8, -9], [0.92, 0]),
          6 * shy,
        ],
        ears: [12 * shy, 16 * shy],
        arms: [-26 * shy, -26 * shy],
        tail: 7 * swing(t - 0.06, 2),
        lids: Math.min(1 - 0.3 * shy, blink(t, 0.45, 0.84)),
        blush: 1.8 * shy,
      }
    },
  },
  affectionate: {
    seconds: 2.2,
    pose: (t) => {
      const love = track(t, [0.12, 0], [0.24, 1], [0.8, 1], [0.92, 0])
      const nuzzle = swing(t, 2)
      return {
        lean: 3 * nuzzle,
        head: 7 * swing(t - 0.05, 2),
        ears: [8 * love - 5 * nuzzle, 8 * love + 5 * nuzzle],
        dangle: -4 * swing(t - 0.1, 2),
        tail: 12 * swing(t - 0.08, 3),
        arms: [38 * love, 38 * love],
        laughing: true,
        lids: 1 - love,
        blush: 1.2 * love,
      }
    },
    // Each heart lasts 0.42 of the clip, so the last, begun at 0.42, is gone by 0.84.
    signs: (t) => heart(t, 0.16, 404, 190, 1) + heart(t, 0.3, 108, 170, 0.8) + heart(t, 0.42, 352, 110, 0.7),
  },
  surprised: {
    seconds: 1.6,
    pose: (t) => {
      const fright = track(t, [0.1, 0], [0.18, 1], [0.56, 1], [0.72, 0])
      const ears = track(t, [0.12, 10], [0.24, -9], [0.34, -6], [0.62, -5], [0.8, 8], [0.93, 0])
      // The lids open to 1.16 at full fright. The blink is scaled by 1.16 too, or its open value
      // of 1 would cap them.
      return {
        hop: track(t, [0.1, 0], [0.2, 0.75], [0.32, 0]),
        squash: track(
          t,
          [0.08, 0.08],
          [0.17, -0.1],
          [0.3, -0.03],
          [0.37, 0.07],
          [0.46, -0.035],
          [0.6, -0.03],
          [0.78, 0.03],
          [0.92, 0],
        ),
        ears: [ears, ears],
        arms: [44 * fright, 44 * fright],
        tail: track(t, [0.14, 4], [0.28, -14], [0.58, -9], [0.84, 4], [0.95, 0]),
        lids: Math.min(1 + 0.16 * fright, blink(t, 0.66, 0.8) * 1.16),
        mouth: 0.75 * fright,
      }
    },
    signs: (t) => exclamation(t, 0.15, 0.62),
  },
  angry: {
    seconds: 2,
    pose: (t) => {
      const anger = track(t, [0.12, 1], [0.7, 1], [0.84, 0])
      // Five full sine periods give a beat every 0.1 of the clip. Lean and tail use the sign and
      // go left and right, while squash and hop take the absolute value and pulse on both.
      const stamp = anger * Math.sin(t * 10 * Math.PI)
      // Smile runs from 1 at rest to -1 at full anger. The track taken off squash peaks at 0.84,
      // just as anger reaches 0, and leaves a brief stretch of -0.03.
      return {
        squash: 0.05 * anger + 0.035 * Math.abs(stamp) - track(t, [0.74, 0], [0.84, 0.03], [0.95, 0]),
        lean: 3 * stamp,
        hop: 0.12 * Math.abs(stamp),
        ears: [14 * anger + 3 * stamp, 14 * anger - 3 * stamp],
        tail: 9 * stamp,
        arms: [24 * anger + 10 * stamp, 24 * anger - 10 * stamp],
        nod: 4 * anger,
        smile: 1 - 2 * anger,
        lids: Math.min(1 - 0.22 * anger, blink(t, 0.8)),
        anger,
        blush: 1.6 * anger,
      }
    },
    // Puffs last 0.24 and start 0.26 apart on the same side, so two never overlap there.
    signs: (t) => steam(t, 0.2, -1) + steam(t, 0.26, 1) + steam(t, 0.46, -1) + steam(t, 0.52, 1),
  },
}
