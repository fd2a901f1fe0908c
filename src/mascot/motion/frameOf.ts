/*
 * Turns a pose and what the moment adds to it into a frame that can be drawn. Lengths in body
 * units are multiplied by `scale`, and the shift moves body, dots, badge and face, but is not
 * passed to the arcs. `faceOf` receives the same `surfaceRadius` that places the badge, so both
 * follow one rim.
 */
import { type MascotGaze, projectEyes } from '../geometry/eyes.ts'
import { clamp01, hundredths, radians } from '../geometry/numbers.ts'
import { orbitArc } from '../geometry/orbits.ts'
import { outlinePoints, type Point, radiusAt } from '../geometry/outlines.ts'
import { pillPath, smoothClosedPath } from '../geometry/paths.ts'
import type { MascotPose } from '../poses/MascotPose.ts'
import type { MascotFrame } from './MascotFrame.ts'

/** What the moment adds to a pose. */
interface Moment {
  gaze: MascotGaze
  /** How far the lids are open, from 0 to 1. */
  lid: number
  /**
   * Factor on the vertical size of the body: 1 leaves the pose as it is.
   */
  breath: number
  /** Moves the whole figure. */
  shift: Point
  /** Moves the face alone. */
  faceOffset: Point
}

/** `points` is used again in each frame. */
export function frameOf(pose: MascotPose, moment: Moment, scale: number, points: Point[]): MascotFrame {
  const { sil, notif } = pose
  const { breath, shift } = moment
  const body = { ...sil, cx: sil.cx + shift.x, cy: sil.cy + shift.y, sy: sil.sy * breath }
  // Only the direction of the point counts. Subtracting the rotation turns its angle into the
  // outline's own, in which `radii` is indexed.
  const surfaceRadius = ({ x, y }: Point) => radiusAt(sil.radii, Math.atan2(y, x) - sil.rot)
  const badge = notif && {
    x: (notif.x * surfaceRadius(notif) + shift.x) * scale,
    y: (notif.y * surfaceRadius(notif) + shift.y) * scale,
  }
  return {
    bodyPath: smoothClosedPath(outlinePoints(body, scale, points)),
    bodyAlpha: pose.bodyAlpha,
    body: { x: body.cx * scale, y: body.cy * scale, r: Math.max(...sil.radii) * scale },
    ...faceOf(pose, moment, scale, surfaceRadius),
    dots: pose.dots
      .filter(({ opacity, r }) => opacity > 0.01 && r > 0.0005)
      .map((dot) => ({
        ...dot,
        x: (dot.x + shift.x) * scale,
        y: (dot.y + shift.y) * scale,
        r: dot.r * scale,
      })),
    dotsBehind: pose.dotsBehind,
    arcs: pose.arcs
      .filter(({ opacity }) => opacity > 0.01)
      .map(({ seed, t, id, opacity }) => orbitArc(seed, t, scale, id, opacity)),
    notif: notif && badge && { ...badge, r: notif.r * scale },
    notch: notif && badge && { ...badge, r: notif.notch * scale },
  }
}

/**
 * A cross-fade brings `eyeAlpha` close to 0 before it gets there; at 0.01 or less the frame has
 * neither eyes nor cheeks.
 */
export const isFaceShown = (pose: MascotPose) => pose.eyeAlpha > 0.01

function faceOf(
  pose: MascotPose,
  { gaze, lid, shift, faceOffset }: Moment,
  scale: number,
  surfaceRadius: (direction: Point) => number,
): Pick<MascotFrame, 'eyes' | 'cheeks'> {
  const face: Pick<MascotFrame, 'eyes' | 'cheeks'> = { eyes: [], cheeks: [] }
  if (!isFaceShown(pose)) return face
  projectEyes(gaze, scale, pose.split).forEach((place, index) => {
    const eye = pose.eyes[index]
    // The eye lies on the far side.
    if (!eye || place.depth <= 0.02) return
    const { a, b, c, d, depth } = place
    // `place` comes from `projectEyes` in scaled units already, so below only the offsets are
    // multiplied by `scale`.
    const reach = surfaceRadius(place)
    const x = place.x * reach + (shift.x + faceOffset.x) * scale
    const y = place.y * reach + (shift.y + faceOffset.y) * scale
    const [cos, sin] = [Math.cos(radians(eye.tilt ?? 0)), Math.sin(radians(eye.tilt ?? 0))]
    // A closed eye remains as a line.
    const squash = 0.06 + 0.94 * clamp01(Math.min(lid, eye.open))
    // The smaller opening wins, so a blink never opens an eye that the expression holds half shut.
    // Half open gives 0.06 + 0.94 * 0.5 = 0.53. The factor goes into the vertical parts of the
    // matrix alone, so a tilted eye closes towards a horizontal line too.
    face.eyes.push({
      d: pillPath(eye.w * scale, eye.h * scale),
      matrix: [
        hundredths(a * cos + c * sin),
        hundredths((b * cos + d * sin) * squash),
        hundredths(c * cos - a * sin),
        hundredths((d * cos - b * sin) * squash),
        hundredths(x),
        hundredths(y),
      ],
      alpha: pose.eyeAlpha * clamp01(depth / 0.12),
    })
    // The cheeks move apart, the first to the negative side. They use the axes from before tilt
    // and squash, so a blink does not shift them.
    const side = index === 0 ? -1 : 1
    face.cheeks.push({
      x: hundredths(x + (a * 0.14 * side + c * 0.17) * scale),
      y: hundredths(y + (b * 0.14 * side + d * 0.17) * scale),
      r: 0.31 * scale,
      alpha: pose.eyeAlpha * clamp01(depth / 0.2),
    })
  })
  return face
}
