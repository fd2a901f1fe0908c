import { clamp } from '../../platform/clamp.ts'

interface EdgeRules {
  /** How near the top or bottom edge scrolling begins, in pixels. */
  zone: number
  /** At the edge itself and beyond, in pixels per frame. */
  topSpeed: number
}

/** How far a list scrolls in each frame while something is dragged near its edge: negative towards the top. */
export function edgeSpeed(
  y: number,
  { top, bottom }: { top: number; bottom: number },
  { zone, topSpeed }: EdgeRules,
): number {
  const reach = Math.min(y - top - zone, 0) + Math.max(y - bottom + zone, 0)
  return topSpeed * clamp(reach / zone, -1, 1)
}
