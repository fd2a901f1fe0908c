import type { Movement } from './movement.ts'
import { blink, swing, track, wave } from './time.ts'

/** What a companion does while people look at it for long: it breathes, wags its tail and looks up once. */
export const loop: Movement = {
  seconds: 4,
  pose: (t) => {
    const up = track(t, [0.46, 0], [0.54, 1], [0.7, 1], [0.8, 0])
    return {
      squash: -0.013 * wave((t * 2) % 1),
      nod: -3 * wave((t * 2) % 1),
      head: 4 * up,
      look: [0, -6 * up],
      ears: [4 * swing(t, 3), 4 * swing(t - 0.02, 3)],
      tail: 9 * swing(t, 3),
      dangle: 3 * swing(t - 0.03, 3),
      lids: blink(t * 2, 0.44, 1.66),
    }
  },
}
