/*
 * Builds the bodies once, on loading, as 64 radii around the origin. Some come from a formula for
 * the radius, others from polygons cut by rays. faceOffset recognises these arrays by identity, so
 * a copy of one would get no offset.
 */
import { circleOutline, sampleRadii } from './outlines.ts'
import {
  circleUnionRadii,
  normaliseRadii,
  polarSample,
  roundedPolygonRadii,
  superellipseRadii,
  twoCircleHull,
} from './polygons.ts'

/** The bodies that the figure can have, each as the radii of an outline. */
export const mascotShapes = {
  cercle: circleOutline(1).radii,
  galet: normaliseRadii(
    sampleRadii(({ x, y }) => {
      const angle = Math.atan2(y, x)
      // The waves add at most 0.11 together, so the radius stays positive before the largest is
      // scaled to 1.02.
      return 1 + 0.075 * Math.cos(2 * angle + 0.5) + 0.035 * Math.cos(3 * angle + 2.1)
    }),
    1.02,
  ),
  squircle: normaliseRadii(superellipseRadii(4.2), 1.15),
  capsule: polarSample(twoCircleHull([-0.42, 0, 0.62], [0.42, 0, 0.62]), 0, 0),
  triangle: roundedPolygonRadii(3, 1.12, 0.34, -90),
  hexagone: roundedPolygonRadii(6, 1.04, 0.26),
  nuage: normaliseRadii(
    circleUnionRadii([
      [-0.44, 0.2, 0.54],
      [0.46, 0.2, 0.5],
      [0.02, 0.3, 0.6],
      [-0.24, -0.3, 0.48],
      [0.3, -0.24, 0.44],
    ]),
    1.02,
  ),
  goutte: normaliseRadii(polarSample(twoCircleHull([0, 0.28, 0.66], [0, -0.96, 0.05]), 0, 0), 1.04),
} satisfies Record<string, readonly number[]>
