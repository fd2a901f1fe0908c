import { eyePair } from '../geometry/eyes.ts'
import { expressionById, type MascotExpression } from '../geometry/mascotExpressions.ts'
import { mascotShapes } from '../geometry/mascotShapes.ts'
import { clamp01, easeInOutCubic, easeOutQuint } from '../geometry/numbers.ts'
import {
  blendLooks,
  directionLook,
  type LookTarget,
  type MascotLook,
  neutralLook,
  spinLook,
  targetLook,
} from '../motion/looks.ts'
import { MascotAnimator } from '../motion/MascotAnimator.ts'
import type { MascotFrame } from '../motion/MascotFrame.ts'
import { AmbientExpressions } from './AmbientExpressions.ts'
import { animationFacts, type MascotAnimation, welcomeTimeline } from './mascotAnimations.ts'

/** The resting face. */
const defaultExpression: MascotExpression = {
  id: 'neutre',
  gaze: { yaw: -28.49, pitch: 28.62, roll: 13 },
  split: 15.46,
  eyes: eyePair(0.186, 0.412),
}

/** A page that stood still would otherwise jump through a whole animation. */
const longestFrame = 0.064
/** Seconds between two frames of a figure that rests: it moves by less than a tenth of a pixel in that time. */
const calmPause = 0.1
/** Seconds in which a face that looks elsewhere joins a turn. */
const turnStart = 0.12

const expressionOf = (animation: MascotAnimation) =>
  (animation === 'surprised' && expressionById('surpris')) || defaultExpression

/** Plays the animations by name, on a clock of its own that moves with `advance` alone. */
export class MascotPlayer {
  readonly #animator = new MascotAnimator(100, 'idle', mascotShapes.cercle, defaultExpression)
  readonly #onBounce: () => void
  #clock = 0
  #animation: MascotAnimation = 'idle'
  #startedAt = 0
  /** Animations that hold count as finished from the start. */
  #isFinished = true
  #cueIndex = 0
  /** Where the face looked when the animation began. Nothing is on screen before the first. */
  #lookBefore: MascotLook | undefined
  #hasStarted = false
  #fixedLook: LookTarget | undefined
  /** The direction of the pointer at which it looks. */
  #followed: LookTarget | undefined
  #ambient: AmbientExpressions | undefined

  constructor(onBounce: () => void) {
    this.#onBounce = onBounce
  }

  start(animation: MascotAnimation, isAmbient: boolean): void {
    const clock = this.#clock
    const { state, duration } = animationFacts(animation)
    // A turn that was cut short must not leave the face turned away.
    if (!this.#isFinished) this.#animator.setLook(this.#restingLook(), clock)
    this.#lookBefore = this.#hasStarted ? this.#animator.lookAtTime(clock) : undefined
    this.#hasStarted = true
    this.#animator.setExpression(expressionOf(animation), clock)
    // A state that is current already would go on where it is.
    const isAgain = duration && this.#animator.state === state && animation !== 'arrival'
    if (isAgain) this.#animator.setState('idle', clock)
    this.#animator.setState(state, clock)
    this.#animation = animation
    this.#startedAt = clock
    this.#isFinished = !duration
    this.#cueIndex = 0
    const isCalm = animation === 'idle' || animation === 'handoffIn'
    this.#ambient = isAmbient && isCalm ? new AmbientExpressions(clock) : undefined
  }

  /** For people who want less motion: the face of an animation, complete at once. */
  showStill(animation: MascotAnimation): MascotFrame {
    // The eyes are open at this time.
    this.#clock = 0
    this.#animator.reset('idle', 0)
    this.#animator.setExpression(expressionOf(animation), -1)
    this.#animator.setLook(neutralLook, -1)
    this.#animation = 'idle'
    this.#isFinished = true
    this.#followed = undefined
    this.#ambient = undefined
    return this.#animator.sample(0)
  }

  /** Looks in one direction from now on, or freely again. */
  look(target: LookTarget | undefined): void {
    this.#fixedLook = target
    this.#followed = undefined
    if (target || !isTurn(this.#animation)) this.#animator.setLook(this.#restingLook(), this.#clock, 1.1)
  }

  /**
   * Moves the clock and returns what is to be drawn. `pointer` is the direction to what the eyes follow; they wander by
   * `pointerWander` beside it.
   */
  advance(seconds: number, pointer?: LookTarget, pointerWander = 0): MascotFrame {
    this.#clock += Math.min(seconds, longestFrame + this.#calm)
    if (!this.#isFinished) this.#play(this.#clock - this.#startedAt)
    this.#follow(pointer, pointerWander)
    const expression = this.#ambient?.next(this.#clock, this.#isResting)
    if (expression) {
      this.#animator.setExpression(expression === 'resting' ? defaultExpression : expression, this.#clock)
    }
    return this.#animator.sample(this.#clock)
  }

  /**
   * Seconds that may pass before the next frame. Drawn all the time, a resting figure would take a sixth of the main thread.
   * Where nobody seems to look, it only moves with its blinks, and these have few frames.
   */
  pause(isAlone: boolean): number {
    if (!this.#isResting) return 0
    return isAlone ? this.#calm + longestFrame : Math.min(this.#calm, calmPause)
  }

  get #calm(): number {
    return this.#isResting ? this.#animator.calmAt(this.#clock) : 0
  }

  get #isResting(): boolean {
    return this.#isFinished && this.#animator.state === 'idle'
  }

  #restingLook(): MascotLook {
    return this.#fixedLook ? directionLook(this.#fixedLook) : neutralLook
  }

  #play(elapsed: number): void {
    if (this.#animation === 'welcome') this.#playWelcome(elapsed)
    if (isTurn(this.#animation)) this.#turn(turnLook(this.#animation, elapsed), elapsed)
    const { duration = 0 } = animationFacts(this.#animation)
    if (elapsed < duration) return
    const end = this.#startedAt + duration
    this.#animator.setState('idle', end)
    this.#animator.setLook(this.#restingLook(), end)
    this.#isFinished = true
  }

  #playWelcome(elapsed: number): void {
    for (;;) {
      const cue = welcomeTimeline[this.#cueIndex + 1]
      if (!cue || cue.at > elapsed) return
      this.#cueIndex++
      const time = this.#startedAt + cue.at
      this.#animator.setState(cue.state, time)
      this.#animator.setLook(cue.look && directionLook(cue.look), time)
      if (cue.bounce) this.#onBounce()
    }
  }

  #turn(look: MascotLook, elapsed: number): void {
    const before = this.#lookBefore
    const joined = before && elapsed < turnStart ? blendLooks(before, look, elapsed / turnStart) : look
    this.#hold(joined)
  }

  /** Takes a look without a transition. */
  #hold(look: MascotLook): void {
    const frame = 1 / 60
    this.#animator.setLook(look, this.#clock - frame, frame)
  }

  #follow(pointer: LookTarget | undefined, wander: number): void {
    if (pointer && !this.#fixedLook && this.#isResting) {
      // It looks there already.
      if (pointer === this.#followed) return
      const look = { yaw: 16 * pointer.nx, pitch: 10 - 13 * pointer.ny, mix: 1, spin: 0, wander }
      this.#animator.setLook(look, this.#clock)
      this.#followed = pointer
    } else if (this.#followed && !isTurn(this.#animation)) {
      this.#animator.setLook(neutralLook, this.#clock, 1.1)
      this.#followed = undefined
    }
  }
}

type Turn = 'arrival' | 'handoffIn' | 'handoffOut'

const isTurn = (animation: MascotAnimation): animation is Turn =>
  animation === 'arrival' || animation === 'handoffIn' || animation === 'handoffOut'

/** The face turns round once as it arrives, and turns away and back when the figure moves to another place. */
function turnLook(animation: Turn, elapsed: number): MascotLook {
  if (animation === 'arrival') return targetLook(0, 0, easeOutQuint(clamp01(elapsed / 1.1)), false)
  const since = animation === 'handoffOut' ? elapsed : Math.max(0, elapsed - turnStart)
  const turned = easeInOutCubic(clamp01(since / 0.3))
  return spinLook(180 * (animation === 'handoffOut' ? turned : 1 - turned))
}
