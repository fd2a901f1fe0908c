import { hslToHex } from './colours.ts'
import { hundredths } from './numbers.ts'

/** A ring around the body. Lengths are in body units. */
export interface OrbitSeed {
  /** Half of the major axis. */
  a: number
  /** The minor axis in relation to the major one: the ring is seen from the side. */
  k: number
  /** Direction of the major axis, in radians. */
  tilt: number
  /** Turns per second. */
  speed: number
  /** Radians. */
  phase: number
  /** How much of the ring is drawn, from 0 to 1. */
  sweep: number
  /** Degrees. The colour runs from `hue` through `hueSpan`. */
  hue: number
  hueSpan: number
  width: number
  cx: number
  cy: number
}

/** A ring ready to be drawn. */
export interface ArcStroke {
  id: string
  /** Paths of what lies before the body and behind it. */
  front: string
  back: string
  width: number
  opacity: number
  grad: { x1: number; y1: number; x2: number; y2: number; stops: readonly [string, string, string] }
}

const steps = 64

export function orbitArc(seed: OrbitSeed, t: number, scale: number, id: string, opacity = 1): ArcStroke {
  const { a, k, cx, cy, hue, hueSpan } = seed
  const [cosTilt, sinTilt] = [Math.cos(seed.tilt), Math.sin(seed.tilt)]
  const start = seed.phase + t * seed.speed * 2 * Math.PI
  const depth = Math.sqrt(Math.max(0, 1 - k ** 2))
  const paths = { front: '', back: '' }
  let lastSide: keyof typeof paths | undefined
  for (let step = 0; step <= steps; step++) {
    const angle = start + (step / steps) * seed.sweep * 2 * Math.PI
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)]
    const x = a * (cos * cosTilt - sin * sinTilt * k) + cx
    const y = a * (cos * sinTilt + sin * cosTilt * k) + cy
    const side = a * sin * depth < 0 ? 'back' : 'front'
    paths[side] += `${side === lastSide ? 'L' : 'M'}${hundredths(x * scale)} ${hundredths(y * scale)}`
    lastSide = side
  }
  return {
    id,
    ...paths,
    width: seed.width * scale,
    opacity,
    grad: {
      x1: hundredths((cx - cosTilt * a) * scale),
      y1: hundredths((cy - sinTilt * a) * scale),
      x2: hundredths((cx + cosTilt * a) * scale),
      y2: hundredths((cy + sinTilt * a) * scale),
      stops: [hslToHex(hue), hslToHex(hue + hueSpan / 2), hslToHex(hue + hueSpan)],
    },
  }
}
