import { AnimatedNumber } from '../motion/AnimatedNumber.ts'
import { motionTransition, type Tween } from '../motion/motionTransition.ts'
import { compactHeightOf, markSheet, restSheet, sheetPlace, sheetSafeTop } from './sheetSurface.ts'

const slideOut: Tween = { duration: 0.28, easing: 'cubic-bezier(0.32, 0.72, 0, 1)' }

const placed = (place: number) => ({ transform: `translate3d(0, ${place}px, 0)` })

interface SheetMoverOptions {
  /** A finger can pull the sheet out of sight. */
  canDismiss: boolean
  reducedMotion: boolean
}

/**
 * Moves a sheet with a finger, and from there to where it rests. The stylesheet alone knows the places where it
 * rests: each movement ends by leaving the sheet to it.
 */
export class SheetMover {
  private readonly surface: HTMLElement
  private readonly options: SheetMoverOptions
  private position = new AnimatedNumber()
  /** Where a finger took the sheet, and between what it may move it. */
  private grip = { place: 0, top: 0, bottom: 0 }

  constructor(surface: HTMLElement, options: SheetMoverOptions) {
    this.surface = surface
    this.options = options
  }

  /** Stops the sheet under the finger. */
  grab() {
    const top = sheetSafeTop(this.surface)
    const { offsetHeight } = this.surface
    const bottom = this.options.canDismiss ? top + offsetHeight : offsetHeight - compactHeightOf(this.surface)
    this.grip = { place: this.pin(), top, bottom }
    markSheet(this.surface, 'dragging')
  }

  /** Pixels down from where the finger took it. */
  drag(travel: number) {
    const { place, top, bottom } = this.grip
    this.position.set(Math.max(top, Math.min(place + travel, bottom)))
  }

  /** `arrange` gives the sheet the form that it will rest in. Speed in pixels a millisecond. */
  async settle(speed: number, arrange: () => void) {
    const place = this.pin()
    markSheet(this.surface, 'settling')
    arrange()
    this.surface.style.transform = ''
    const destination = sheetPlace(this.surface)
    this.position.set(place)
    const { reducedMotion } = this.options
    const spring = motionTransition('gesture', { velocity: speed * 1000, reducedMotion })
    if (await this.position.animateTo(destination, spring)) restSheet(this.surface)
  }

  /** Answers true when the sheet is out of sight, where it stays. */
  dismiss(): Promise<boolean> {
    this.pin()
    markSheet(this.surface, 'settling')
    const away = this.surface.offsetHeight + sheetSafeTop(this.surface)
    return this.position.animateTo(away, this.options.reducedMotion ? { ...slideOut, duration: 0 } : slideOut)
  }

  /** Takes the sheet over from its stylesheet, or from a movement that ends here. */
  private pin(): number {
    const place = sheetPlace(this.surface)
    this.position.stop()
    this.position = new AnimatedNumber(place)
    this.position.follow(this.surface, placed)
    return place
  }
}
