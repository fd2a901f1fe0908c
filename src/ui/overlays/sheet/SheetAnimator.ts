import { AnimatedNumber } from '../motion/AnimatedNumber.ts'
import { motionTransition, type Tween } from '../motion/motionTransition.ts'
import { compactHeightOf, resetSheet, setSheetState, sheetOffset, sheetSafeTop } from './sheetSurface.ts'

const slideOut: Tween = { duration: 0.28, easing: 'cubic-bezier(0.32, 0.72, 0, 1)' }

const toTransform = (offset: number) => ({ transform: `translate3d(0, ${offset}px, 0)` })

interface SheetAnimatorOptions {
  /** The sheet can be dragged off the screen. */
  canDismiss: boolean
  reducedMotion: boolean
}

/**
 * Moves a sheet with a finger and animates it to rest. Only the stylesheet knows the resting positions, so each
 * animation ends by removing the inline transform.
 */
export class SheetAnimator {
  private readonly surface: HTMLElement
  private readonly options: SheetAnimatorOptions
  private offset = new AnimatedNumber()
  /** The offset when the drag started, and its limits. */
  private drag = { start: 0, top: 0, bottom: 0 }

  constructor(surface: HTMLElement, options: SheetAnimatorOptions) {
    this.surface = surface
    this.options = options
  }

  startDrag() {
    const top = sheetSafeTop(this.surface)
    const { offsetHeight } = this.surface
    const bottom = this.options.canDismiss ? top + offsetHeight : offsetHeight - compactHeightOf(this.surface)
    this.drag = { start: this.takeOver(), top, bottom }
    setSheetState(this.surface, 'dragging')
  }

  /** `travel` is the distance downwards from the start of the drag, in pixels. */
  moveBy(travel: number) {
    const { start, top, bottom } = this.drag
    this.offset.set(Math.max(top, Math.min(start + travel, bottom)))
  }

  /** `arrange` renders the sheet in its resting state. The velocity is in pixels per millisecond. */
  async settle(velocity: number, arrange: () => void) {
    const start = this.takeOver()
    setSheetState(this.surface, 'settling')
    arrange()
    this.surface.style.transform = ''
    const destination = sheetOffset(this.surface)
    this.offset.set(start)
    const { reducedMotion } = this.options
    const spring = motionTransition('gesture', { velocity: velocity * 1000, reducedMotion })
    if (await this.offset.animateTo(destination, spring)) resetSheet(this.surface)
  }

  /** Slides the sheet off the screen, where it stays. Resolves to false if it was interrupted. */
  dismiss(): Promise<boolean> {
    this.takeOver()
    setSheetState(this.surface, 'settling')
    const distance = this.surface.offsetHeight + sheetSafeTop(this.surface)
    return this.offset.animateTo(
      distance,
      this.options.reducedMotion ? { ...slideOut, duration: 0 } : slideOut,
    )
  }

  /** Replaces the stylesheet's transform, or a running animation, with an inline one. Returns the current offset. */
  private takeOver(): number {
    const offset = sheetOffset(this.surface)
    this.offset.stop()
    this.offset = new AnimatedNumber(offset)
    this.offset.bind(this.surface, toTransform)
    return offset
  }
}
