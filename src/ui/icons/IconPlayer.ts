import type { AnimationItem } from 'lottie-web'
import { idleTime } from '../../platform/idleTime.ts'
import { loadIconAnimation } from './loadIconAnimation.ts'

export type IconState = 'loading' | 'resting' | 'playing' | 'error'

interface IconPlayerOptions {
  canvas: HTMLElement
  name: string
  loop: boolean
  /** Shows the last frame and never plays. */
  isStill: boolean
  /** Something else shows the drawing until this one is ready. */
  hasStandIn: boolean
  changed: (state: IconState) => void
}

/** One icon's animation, resting on its last frame until it is asked to play. */
export class IconPlayer {
  private readonly options: IconPlayerOptions
  private animation: AnimationItem | undefined
  private isReady = false
  private isDisposed = false
  private isAsked = false
  private hurry = () => {}
  private readonly asked = new Promise<void>((resolve) => {
    this.hurry = resolve
  })

  constructor(options: IconPlayerOptions) {
    this.options = options
    this.load().catch(() => this.fail())
  }

  play() {
    this.isAsked = true
    this.hurry()
    if (!this.isReady || !this.animation) return
    this.isAsked = false
    if (this.options.isStill) return this.rest()
    this.options.changed('playing')
    this.animation.goToAndPlay(0, true)
  }

  dispose() {
    this.isDisposed = true
    this.animation?.destroy()
  }

  private rest() {
    if (!this.animation) return
    this.animation.goToAndStop(Math.max(0, this.animation.totalFrames - 1), true)
    this.options.changed('resting')
  }

  private fail() {
    if (!this.isDisposed) this.options.changed('error')
  }

  /** A screen shows dozens of icons, and each takes a while to build: all at once they stop the scrolling. */
  private async turn() {
    if (this.options.hasStandIn) await Promise.race([idleTime(), this.asked])
  }

  private async load() {
    const { canvas, name, loop, isStill } = this.options
    await this.turn()
    if (this.isDisposed) return
    const [data, { default: player }] = await Promise.all([
      loadIconAnimation(name),
      import('lottie-web/build/player/lottie_light'),
    ])
    await this.turn()
    if (this.isDisposed) return

    const animation = player.loadAnimation({
      container: canvas,
      renderer: 'svg',
      autoplay: false,
      loop: loop && !isStill,
      // The player writes into the data that it plays.
      animationData: structuredClone(data),
      rendererSettings: { preserveAspectRatio: 'xMidYMid meet', progressiveLoad: true },
    })
    this.animation = animation
    animation.addEventListener('DOMLoaded', () => {
      this.isReady = true
      this.rest()
      if (this.isAsked || (loop && !isStill)) this.play()
    })
    animation.addEventListener('complete', () => this.options.changed('resting'))
    animation.addEventListener('data_failed', () => this.fail())
    animation.addEventListener('error', () => this.fail())
  }
}
