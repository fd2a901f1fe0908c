import type { Spring, Tween } from './motionTransition.ts'
import { springWay } from './springWay.ts'

/** How an element looks at a number. */
export type Look = (value: number) => { transform: string } | { opacity: string }

interface Movement {
  /** The numbers on the way, in equal steps of the animation's progress. */
  way: number[]
  animations: Animation[]
}

function between(way: number[], progress: number): number {
  const step = progress * (way.length - 1)
  const before = way[Math.floor(step)] ?? 0
  const after = way[Math.ceil(step)] ?? 0
  return before + (after - before) * (step - Math.floor(step))
}

/**
 * A number that a finger or a spring moves, and elements that move with it. Springs do not run on the page's own
 * thread: one that has the next screen to show would let them stutter.
 */
export class AnimatedNumber {
  private place: number
  private movement: Movement | undefined
  private readonly followers = new Map<HTMLElement, Look>()

  constructor(place = 0) {
    this.place = place
  }

  /** Answers the function that lets the element go. */
  follow(element: HTMLElement, look: Look): () => void {
    this.followers.set(element, look)
    Object.assign(element.style, look(this.place))
    return () => this.followers.delete(element)
  }

  /** Where it stays, or will stay once it has arrived. */
  get destination(): number {
    return this.place
  }

  /** Where it is now, also on its way. */
  get value(): number {
    const progress = this.movement?.animations[0]?.effect?.getComputedTiming().progress
    return this.movement && typeof progress === 'number' ? between(this.movement.way, progress) : this.place
  }

  /** Ends a movement where it is. */
  stop(): number {
    this.set(this.value)
    return this.place
  }

  set(value: number) {
    this.place = value
    for (const animation of this.movement?.animations ?? []) animation.cancel()
    this.movement = undefined
    for (const [element, look] of this.followers) Object.assign(element.style, look(value))
  }

  /** Answers whether it got there: false when something else moved it on the way. */
  async animateTo(target: number, transition: Spring | Tween): Promise<boolean> {
    const from = this.value
    const distance = target - from
    this.set(target)
    if (distance === 0 || transition.duration === 0) return true

    const isTween = 'easing' in transition
    const shares = isTween ? [0, 1] : springWay({ ...transition, velocity: transition.velocity / distance })
    const way = shares.map((share) => from + share * distance)
    const movement = {
      way,
      animations: [...this.followers].map(([element, look]) =>
        element.animate(way.map(look), {
          duration: transition.duration * 1000,
          easing: isTween ? transition.easing : 'linear',
        }),
      ),
    }
    this.movement = movement
    await Promise.allSettled(movement.animations.map(({ finished }) => finished))
    if (this.movement !== movement) return false
    this.movement = undefined
    return true
  }
}
