/*
 * Says which state each animation plays and for how long, and lists the cues of the welcome. The
 * player reads the facts when an animation starts and again to see whether it has ended.
 */
import type { LookTarget } from '../motion/looks.ts'
import type { MascotStateId } from '../poses/mascotStates.ts'

interface AnimationFacts {
  state: MascotStateId
  /** Seconds until the figure rests again. Without it, the animation holds until the next. */
  duration?: number
}

export const mascotAnimations = {
  idle: { state: 'idle' },
  welcome: { state: 'idle', duration: 10.8 },
  thinking: { state: 'thinking' },
  answering: { state: 'wide' },
  orbit: { state: 'orbit', duration: 3.4 },
  wink: { state: 'wink', duration: 1.6 },
  wide: { state: 'wide', duration: 1.8 },
  notify: { state: 'notify', duration: 2.2 },
  dragging: { state: 'wide' },
  surprised: { state: 'idle' },
  arrival: { state: 'swirl', duration: 1.3 },
  handoffOut: { state: 'idle', duration: 0.48 },
  handoffIn: { state: 'idle', duration: 0.5 },
} satisfies Record<string, AnimationFacts>

export type MascotAnimation = keyof typeof mascotAnimations

/**
 * The wider return type lets callers read `duration` on entries that have none.
 */
export const animationFacts = (animation: MascotAnimation): AnimationFacts => mascotAnimations[animation]

interface WelcomeCue {
  /** Seconds after the start. */
  at: number
  state: MascotStateId
  look?: LookTarget
  bounce?: boolean
}

/**
 * Must ascend by `at`, as playback stops at the first cue still to come. The last one, at 8.8 s,
 * leaves 2 s before the welcome ends.
 */
export const welcomeTimeline: readonly WelcomeCue[] = [
  { at: 0, state: 'idle' },
  { at: 1.2, state: 'swirl' },
  { at: 3, state: 'wink' },
  { at: 4.4, state: 'idle', look: { nx: 0, ny: -0.82 } },
  { at: 5.8, state: 'idle', look: { nx: 0.82, ny: -0.08 } },
  { at: 7.2, state: 'wide' },
  { at: 8.8, state: 'idle', look: { nx: 0, ny: 0 }, bounce: true },
]
