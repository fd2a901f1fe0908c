import { blendEyes, blendGazes, type Eyes, eyePair, type MascotGaze } from '../geometry/eyes.ts'
import { lerp } from '../geometry/numbers.ts'
import type { OrbitSeed } from '../geometry/orbits.ts'
import { blendOutlines, circleOutline, type MascotSilhouette } from '../geometry/outlines.ts'

export interface MascotDot {
  x: number
  y: number
  r: number
  opacity: number
  /** From 0, pale, to 1, as yellow as the body. */
  depth?: number
  /** A path in body units that is drawn in place of the circle, turned by `rot` degrees. */
  d?: string
  rot?: number
}

export interface PoseArc {
  /** Unique within the pose. */
  id: string
  seed: OrbitSeed
  /** Seconds on the ring's clock. */
  t: number
  opacity: number
}

/** Lies on the rim of the body, in the direction (x, y). */
export interface NotificationBadge {
  x: number
  y: number
  r: number
  /** Radius of the gap that it cuts out of the body. */
  notch: number
}

/** All that the drawing depends on at one moment. Lengths are in body units. */
export interface MascotPose {
  sil: MascotSilhouette
  offX: number
  offY: number
  gaze: MascotGaze
  split: number
  eyes: Eyes
  /** Of eyes and cheeks. */
  eyeAlpha: number
  /** Of the body with its face. */
  bodyAlpha: number
  dots: readonly MascotDot[]
  dotsBehind: boolean
  arcs: readonly PoseArc[]
  notif?: NotificationBadge
}

export const basePose = (overrides?: Partial<MascotPose>): MascotPose => ({
  sil: circleOutline(1),
  offX: 0,
  offY: 0,
  gaze: { yaw: 28.49, pitch: 28.62, roll: -13 },
  split: 15.46,
  eyes: eyePair(0.186, 0.412),
  eyeAlpha: 1,
  bodyAlpha: 1,
  dots: [],
  dotsBehind: false,
  arcs: [],
  ...overrides,
})

export function blendPoses(from: MascotPose, to: MascotPose, t: number): MascotPose {
  const fade = <Part extends { opacity: number }>(parts: readonly Part[], weight: number) =>
    parts.map((part) => ({ ...part, opacity: part.opacity * weight }))
  const rename = (arcs: readonly PoseArc[], prefix: string) =>
    arcs.map((arc) => ({ ...arc, id: prefix + arc.id }))
  return {
    sil: blendOutlines(from.sil, to.sil, t),
    offX: lerp(from.offX, to.offX, t),
    offY: lerp(from.offY, to.offY, t),
    gaze: blendGazes(from.gaze, to.gaze, t),
    split: lerp(from.split, to.split, t),
    eyes: blendEyes(from.eyes, to.eyes, t),
    eyeAlpha: lerp(from.eyeAlpha, to.eyeAlpha, t),
    bodyAlpha: lerp(from.bodyAlpha, to.bodyAlpha, t),
    dots: [...fade(from.dots, 1 - t), ...fade(to.dots, t)],
    dotsBehind: (t < 0.5 ? from : to).dotsBehind,
    arcs: [...rename(fade(from.arcs, 1 - t), 'a'), ...rename(fade(to.arcs, t), 'b')],
    notif: blendBadges(from.notif, to.notif, t),
  }
}

/** One badge shrinks away before the other grows: it would pop in and out otherwise. */
function blendBadges(from: NotificationBadge | undefined, to: NotificationBadge | undefined, t: number) {
  const badge = t < 0.5 ? from : to
  if (!badge || (from && to)) return badge
  const size = Math.abs(2 * t - 1)
  return { ...badge, r: badge.r * size, notch: badge.notch * size }
}
