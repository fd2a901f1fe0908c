/** Where a floating card rests: the distance of its middle from that of the stage, as parts of the window. */
export interface AmbientSlot {
  /** In vw. */
  x: number
  /** In vh. */
  y: number
  /** Degrees. */
  tilt: number
  scale: number
}

export const ambientSlots: readonly AmbientSlot[] = [
  { x: -34, y: -13, tilt: -10, scale: 0.62 },
  { x: 39, y: -25, tilt: 10, scale: 0.58 },
  { x: -43, y: 20, tilt: 8, scale: 0.52 },
  { x: 42, y: 20, tilt: -9, scale: 0.6 },
  { x: -25, y: 36, tilt: -5, scale: 0.48 },
  { x: 28, y: 36, tilt: 12, scale: 0.46 },
]

const around = (value: number, distance: number) => value + (Math.random() * 2 - 1) * distance

/** The slots a little off their places, so that no two cards lie alike. The first one is close to the heading. */
export const jitterSlots = (): AmbientSlot[] =>
  ambientSlots.map(({ x, y, tilt, scale }, index) => ({
    x: around(x, index === 0 ? 1.5 : 3.5),
    y: around(y, index === 0 ? 1.5 : 4),
    tilt: around(tilt, 4.5),
    scale: around(scale, 0.035),
  }))
