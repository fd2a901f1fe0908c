import { type RefCallback, useCallback, useState } from 'react'
import { type Spring, sampleSpring, type Tween } from './motionTransition.ts'

/** Maps the number to a style. */
export type StyleOf = (value: number) => { transform: string } | { opacity: string }

interface RunningAnimation {
  /** The values at equal steps of progress. */
  samples: number[]
  animations: Animation[]
}

/**
 * A number that gestures and springs change, and the elements whose style depends on it. Springs run as native browser
 * animations, so that they stay smooth while the main thread renders the next screen.
 */
export class AnimatedNumber {
  private target: number
  private running: RunningAnimation | undefined
  private readonly elements = new Map<HTMLElement, StyleOf>()

  constructor(value = 0) {
    this.target = value
  }

  /** Binds an element's style to the number. Returns a cleanup function. */
  bind(element: HTMLElement, styleOf: StyleOf): () => void {
    this.elements.set(element, styleOf)
    Object.assign(element.style, styleOf(this.target))
    return () => this.elements.delete(element)
  }

  /** The value now, or at the end of the running animation. */
  get destination(): number {
    return this.target
  }

  /** The value on screen, also during an animation. */
  get value(): number {
    const progress = this.running?.animations[0]?.effect?.getComputedTiming().progress
    return this.running && typeof progress === 'number'
      ? interpolate(this.running.samples, progress)
      : this.target
  }

  /** Stops an animation at its current value. */
  stop(): number {
    this.set(this.value)
    return this.target
  }

  set(value: number) {
    this.target = value
    for (const animation of this.running?.animations ?? []) animation.cancel()
    this.running = undefined
    for (const [element, styleOf] of this.elements) Object.assign(element.style, styleOf(value))
  }

  /** Resolves to false if it was interrupted. */
  async animateTo(target: number, transition: Spring | Tween): Promise<boolean> {
    const from = this.value
    const distance = target - from
    this.set(target)
    if (distance === 0 || transition.duration === 0) return true

    const isTween = 'easing' in transition
    const progress = isTween
      ? [0, 1]
      : sampleSpring({ ...transition, velocity: transition.velocity / distance })
    const samples = progress.map((share) => from + share * distance)
    const running = {
      samples,
      animations: [...this.elements].map(([element, styleOf]) =>
        element.animate(samples.map(styleOf), {
          duration: transition.duration * 1000,
          easing: isTween ? transition.easing : 'linear',
        }),
      ),
    }
    this.running = running
    await Promise.allSettled(running.animations.map(({ finished }) => finished))
    if (this.running !== running) return false
    this.running = undefined
    return true
  }
}

function interpolate(samples: number[], progress: number): number {
  const step = progress * (samples.length - 1)
  const before = samples[Math.floor(step)] ?? 0
  const after = samples[Math.ceil(step)] ?? 0
  return before + (after - before) * (step - Math.floor(step))
}

export const useAnimatedNumber = (start = 0) => useState(() => new AnimatedNumber(start))[0]

/** For the `ref` of an element whose style depends on the number. `styleOf` must be a stable function. */
export const useAnimatedStyle = (number: AnimatedNumber, styleOf: StyleOf): RefCallback<HTMLElement> =>
  useCallback((element) => (element ? number.bind(element, styleOf) : undefined), [number, styleOf])
