/*
 * Holds a fixed table of faces, each made of a gaze, a distance between the eyes and two eyes, and
 * mixes any two of them. Callers pick an entry by its id and blend towards it while the face
 * changes. Blending builds a new expression with the same fields, so a half-finished mix can serve
 * as the start of the next one.
 */
import { blendEyes, blendGazes, type Eyes, eye, eyePair, type MascotGaze } from './eyes.ts'
import { lerp } from './numbers.ts'

export interface MascotExpression {
  id: string
  gaze: MascotGaze
  /** Degrees between the middle of the face and each eye. */
  split: number
  eyes: Eyes
}

const expression = (
  id: string,
  [yaw, pitch, roll]: readonly [number, number, number],
  split: number,
  eyes: Eyes,
): MascotExpression => ({ id, gaze: { yaw, pitch, roll }, split, eyes })

// Eyes that rise towards the middle of the face smile; those that fall towards it scowl.
export const mascotExpressions: readonly MascotExpression[] = [
  expression('neutre', [28.49, 28.62, -13], 15.46, eyePair(0.186, 0.412)),
  expression('attentif', [4, 5, -4], 16, eyePair(0.21, 0.44)),
  expression('surpris', [3, -3, 0], 19, eyePair(0.45, 0.47)),
  expression('excite', [6, -14, 0], 19.5, eyePair(0.4, 0.56, -10)),
  expression('heureux', [5, 9, 0], 17, eyePair(0.27, 0.17, -14)),
  expression('hilare', [4, 14, 0], 18, eyePair(0.34, 0.13, -20)),
  expression('colere', [3, 7, 0], 17, eyePair(0.34, 0.15, 30)),
  expression('triste', [3, -13, 0], 16, eyePair(0.22, 0.4, -28)),
  expression('effraye', [2, -20, 0], 20.5, eyePair(0.4, 0.6)),
  expression('mefiant', [12, 6, -6], 16, [eye(0.21, 0.4), eye(0.22, 0.15)]),
  expression('confus', [-14, 3, 8], 16.5, [eye(0.2, 0.44, -18), eye(0.28, 0.17, 14)]),
  expression('curieux', [16, -9, -15], 16.5, [eye(0.24, 0.46, -8), eye(0.2, 0.38, -8)]),
  expression('fier', [5, 17, 0], 17, eyePair(0.3, 0.15, -18)),
  expression('timide', [-19, -14, -7], 14, eyePair(0.17, 0.3)),
  expression('blase', [-22, 2, 0], 16, eyePair(0.3, 0.12)),
  expression('somnolent', [6, -9, -3], 16, eyePair(0.2, 0.42, 0, 0.42)),
]

/**
 * Gives undefined for an unknown id; faceOffset then measures with the pose's own face.
 */
export const expressionById = (id: string) => mascotExpressions.find((each) => each.id === id)

/**
 * The target's id applies from t = 0, so even an interrupted mix carries an id that expressionById
 * can find. Only the numbers cross over: halfway from 'neutre' to 'surpris' the split is 17.23.
 */
export const blendExpressions = (
  from: MascotExpression,
  to: MascotExpression,
  t: number,
): MascotExpression => ({
  id: to.id,
  gaze: blendGazes(from.gaze, to.gaze, t),
  split: lerp(from.split, to.split, t),
  eyes: blendEyes(from.eyes, to.eyes, t),
})
