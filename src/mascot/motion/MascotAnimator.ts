import { blendExpressions, type MascotExpression } from '../geometry/mascotExpressions.ts'
import { clamp01, easeOutQuint, lerp } from '../geometry/numbers.ts'
import { blendRadii, type Point } from '../geometry/outlines.ts'
import { blendPoses, type MascotPose } from '../poses/MascotPose.ts'
import { type MascotStateId, stateById } from '../poses/mascotStates.ts'
import { faceOffset } from './faceOffset.ts'
import { frameOf, isFaceShown } from './frameOf.ts'
import { idleMotion, untilBlink } from './idleMotion.ts'
import { blendLooks, type MascotLook, neutralLook } from './looks.ts'
import type { MascotFrame } from './MascotFrame.ts'

type Shape = readonly number[] | undefined
type Expression = MascotExpression | undefined

/** Seconds of every change of shape or expression. */
const SHAPE_MORPH = 0.45
/** Seconds of a change of look, unless given. */
const LOOK_MORPH = 0.24
/** Seconds of the blink with which some states begin. */
const lidSeconds = 0.2
const longAgo = -10

/**
 * Turns states, expressions and looks into a figure that moves without a jump: each change begins with what is on
 * screen. It reads no clock. All times are seconds on the caller's, who can let it stand.
 */
export class MascotAnimator {
  readonly #scale: number
  readonly #pts: Point[] = []

  #cur: MascotStateId
  #prev: MascotStateId | undefined
  #tCur = 0
  #tPrev = 0
  /** What was on screen when a cross-fade was interrupted. */
  #departFige: MascotPose | undefined
  #lidCloseAt = longAgo

  #shape: Shape
  #shapePrev: Shape
  #shapeAt = longAgo

  #expr: Expression
  #exprPrev: Expression
  #exprAt = longAgo

  #look = neutralLook
  #lookPrev = neutralLook
  #lookAt = longAgo
  #lookMorph = LOOK_MORPH

  constructor(scale = 100, state: MascotStateId = 'idle', shape?: Shape, expression?: Expression) {
    this.#scale = scale
    this.#cur = state
    this.#shape = shape
    this.#expr = expression
  }

  get state(): MascotStateId {
    return this.#cur
  }

  /** The state that is current already goes on. */
  setState(id: MascotStateId, t: number): void {
    if (id === this.#cur) return
    this.#departFige = this.#prev && this.#isFading(t) ? this.#poseComposee(t) : undefined
    this.#prev = this.#cur
    this.#tPrev = this.#tCur
    this.#cur = id
    this.#tCur = t
    if (stateById(id).lidCloseIn) this.#closeLids(t)
  }

  /** Jumps to a state, for a figure that isn't on screen yet or doesn't move. */
  reset(id: MascotStateId, t: number): void {
    this.#cur = id
    this.#prev = undefined
    this.#departFige = undefined
    this.#tCur = t
    this.#tPrev = t
    this.#lidCloseAt = longAgo
  }

  setShape(radii: Shape, t = 0): void {
    if (radii === this.#shape) return
    this.#shapePrev = this.#shapeAtTime(t)
    this.#shape = radii
    this.#shapeAt = t
  }

  setExpression(expression: Expression, t = 0): void {
    if (expression === this.#expr) return
    this.#exprPrev = this.#exprAtTime(t)
    this.#expr = expression
    this.#exprAt = t
  }

  setLook(look: MascotLook | undefined, t: number, morph = LOOK_MORPH): void {
    const target = look ?? neutralLook
    if (!Object.values(target).every(Number.isFinite)) return
    this.#lookPrev = this.lookAtTime(t)
    this.#look = target
    this.#lookAt = t
    this.#lookMorph = morph
  }

  lookAtTime(t: number): MascotLook {
    const progress = (t - this.#lookAt) / this.#lookMorph
    return progress >= 1
      ? this.#look
      : blendLooks(this.#lookPrev, this.#look, easeOutQuint(clamp01(progress)))
  }

  /** Seconds in which the figure only breathes and looks about. */
  calmAt(t: number): number {
    const isMorphing =
      t < Math.max(this.#exprAt, this.#shapeAt) + SHAPE_MORPH || t < this.#lookAt + this.#lookMorph
    return this.#cur === 'idle' && !isMorphing && !this.#isFading(t) ? untilBlink(t) : 0
  }

  /** What is drawn at the time `t`. */
  sample(t: number): MascotFrame {
    const pose = this.#poseComposee(t)
    const isFace = isFaceShown(pose)
    const look = this.lookAtTime(t)
    const motion = idleMotion(t, { wander: isFace ? look.wander : 0, lids: isFace })
    const moment = {
      gaze: {
        yaw: lerp(pose.gaze.yaw, look.yaw, look.mix) + motion.dYaw - look.spin,
        pitch: lerp(pose.gaze.pitch, look.pitch, look.mix) + motion.dPitch,
        roll: pose.gaze.roll + motion.dRoll,
      },
      lid: Math.min(motion.lid, Math.abs(2 * clamp01((t - this.#lidCloseAt) / lidSeconds) - 1)),
      breath: motion.breath,
      shift: { x: pose.offX + motion.driftX, y: pose.offY + motion.driftY },
      faceOffset: this.#decalageAtTime(t),
    }
    return frameOf(pose, moment, this.#scale, this.#pts)
  }

  #isFading(t: number): boolean {
    return t - this.#tCur < stateById(this.#cur).morph
  }

  /** The weight of the current state against what came before it. */
  #fadeAt(t: number): number {
    return easeOutQuint(clamp01((t - this.#tCur) / stateById(this.#cur).morph))
  }

  /** The current state, cross-faded from what came before. */
  #poseComposee(t: number): MascotPose {
    const pose = this.#posed(this.#cur, t - this.#tCur, t)
    const origin = this.#isFading(t) && this.#origine(t)
    return origin ? blendPoses(origin, pose, this.#fadeAt(t)) : pose
  }

  /** The state that fades out keeps moving. */
  #origine(t: number): MascotPose | undefined {
    return this.#departFige ?? (this.#prev && this.#posed(this.#prev, t - this.#tPrev, t))
  }

  /** A state `elapsed` seconds after it was entered, with the body and the face of the time `t`. */
  #posed(state: MascotStateId, elapsed: number, t: number): MascotPose {
    const { pose: poseAt, baseBody, baseFace } = stateById(state)
    const pose = poseAt(Math.max(0, elapsed))
    const shape = baseBody && this.#shapeAtTime(t)
    const face = baseFace && this.#exprAtTime(t)
    return {
      ...pose,
      ...(shape && { sil: { ...pose.sil, radii: shape } }),
      ...(face && { gaze: face.gaze, split: face.split, eyes: face.eyes }),
    }
  }

  #shapeAtTime(t: number): Shape {
    const progress = (t - this.#shapeAt) / SHAPE_MORPH
    if (!this.#shape || !this.#shapePrev || progress >= 1) return this.#shape
    return blendRadii(this.#shapePrev, this.#shape, easeOutQuint(clamp01(progress)))
  }

  #exprAtTime(t: number): Expression {
    const progress = (t - this.#exprAt) / SHAPE_MORPH
    if (!this.#expr || !this.#exprPrev || progress >= 1) return this.#expr
    return blendExpressions(this.#exprPrev, this.#expr, easeOutQuint(clamp01(progress)))
  }

  /** How far the face moves to keep clear of the outline, through all changes that are under way. */
  #decalageAtTime(t: number): Point {
    const morph = (from: Point, to: Point, since: number) =>
      between(from, to, easeOutQuint(clamp01((t - since) / SHAPE_MORPH)))
    const inState = (state: MascotStateId) => {
      const inShape = (shape: Shape) =>
        morph(
          faceOffset(shape, state, this.#exprPrev?.id),
          faceOffset(shape, state, this.#expr?.id),
          this.#exprAt,
        )
      return morph(inShape(this.#shapePrev), inShape(this.#shape), this.#shapeAt)
    }
    return this.#prev && this.#isFading(t)
      ? between(inState(this.#prev), inState(this.#cur), this.#fadeAt(t))
      : inState(this.#cur)
  }

  /** Eyes that are half closed already go on from there. */
  #closeLids(t: number): void {
    const progress = clamp01((t - this.#lidCloseAt) / lidSeconds)
    this.#lidCloseAt = t - lidSeconds * Math.min(progress, 1 - progress)
  }
}

const between = (from: Point, to: Point, t: number): Point =>
  from === to ? to : { x: lerp(from.x, to.x, t), y: lerp(from.y, to.y, t) }
