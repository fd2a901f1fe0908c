import type { AnimationItem } from 'lottie-web'
import { idleTime } from '../../platform/idleTime.ts'
import type { IconAnimation } from './motion/animateDrawing.ts'

export type IconState = 'loading' | 'resting' | 'playing' | 'error'

interface IconPlayerOptions {
  canvas: HTMLElement
  name: string
  loop: boolean
  /** Shows the last frame and never plays. */
  isStill: boolean
  /** A fallback shows the same icon until this one is ready. */
  hasFallback: boolean
  onStateChange: (state: IconState) => void
}

/** Loads and plays one icon's animation. At rest it shows the last frame. */
export class IconPlayer {
  private readonly options: IconPlayerOptions
  private animation: AnimationItem | undefined
  private isReady = false
  private isDisposed = false
  private isPlayRequested = false
  private resolvePlayRequest = () => {}
  private readonly playRequest = new Promise<void>((resolve) => {
    this.resolvePlayRequest = resolve
  })

  constructor(options: IconPlayerOptions) {
    this.options = options
    this.load().catch(() => this.fail())
  }

  play() {
    this.isPlayRequested = true
    this.resolvePlayRequest()
    if (!this.isReady || !this.animation) return
    this.isPlayRequested = false
    if (this.options.isStill) return this.rest()
    this.options.onStateChange('playing')
    this.animation.goToAndPlay(0, true)
  }

  dispose() {
    this.isDisposed = true
    this.animation?.destroy()
  }

  private rest() {
    if (!this.animation) return
    this.animation.goToAndStop(Math.max(0, this.animation.totalFrames - 1), true)
    this.options.onStateChange('resting')
  }

  private fail() {
    if (!this.isDisposed) this.options.onStateChange('error')
  }

  private async load() {
    const { canvas, name, loop, isStill, hasFallback, onStateChange } = this.options
    if (hasFallback) await Promise.race([idleTime(), this.playRequest])
    if (this.isDisposed) return
    const [data, { default: player }] = await Promise.all([
      loadIconAnimation(name),
      import('lottie-web/build/player/lottie_light'),
    ])
    if (this.isDisposed) return
    // Screens have dozens of icons, and few are ever played.
    if (hasFallback && !loop) {
      onStateChange('resting')
      await this.playRequest
      if (this.isDisposed) return
    }

    const animation = player.loadAnimation({
      container: canvas,
      renderer: 'svg',
      autoplay: false,
      loop: loop && !isStill,
      // The player mutates its data.
      animationData: structuredClone(data),
      rendererSettings: { preserveAspectRatio: 'xMidYMid meet', progressiveLoad: true },
    })
    this.animation = animation
    animation.addEventListener('DOMLoaded', () => {
      this.isReady = true
      this.rest()
      if (this.isPlayRequested || (loop && !isStill)) this.play()
    })
    animation.addEventListener('complete', () => this.options.onStateChange('resting'))
    animation.addEventListener('data_failed', () => this.fail())
    animation.addEventListener('error', () => this.fail())
  }
}

const animationCache = new Map<string, Promise<IconAnimation>>()

async function load(name: string): Promise<IconAnimation> {
  const { iconAnimation } = await import('./motion/iconAnimations.ts')
  const animation = iconAnimation(name)
  if (!animation) throw new Error(`Missing Iconly animation asset: ${name}`)
  return animation
}

/** The data of an animation by name, such as "quenzo", "ai/write" or "actions/upload". */
export function loadIconAnimation(name: string): Promise<IconAnimation> {
  const animation = animationCache.get(name) ?? load(name)
  animationCache.set(name, animation)
  return animation
}
