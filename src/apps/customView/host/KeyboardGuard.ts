import { isFormField } from '../../../editor/surface/keyboard/isFormField.ts'
import { repeatPress } from './repeatPress.ts'

/** Milliseconds in which the focus arrives that a key has moved, or that has left a removed field. */
const settling = 500

/** Milliseconds. When the focus moves from one frame to another, the page hears of no event at all. */
const interval = 50

/** What the guard does with a view. */
interface GuardedView {
  setShielded: (isShielded: boolean) => void
  /** The view has taken the focus while people were typing elsewhere. */
  hide: () => void
  /** Goes on in the field that had the focus. */
  resume: () => void
}

const isTextField = (target: EventTarget | null): target is HTMLElement =>
  target instanceof HTMLElement && (isFormField(target) || target.isContentEditable)

/** An iframe that has the focus as an element stays the page's active one when another frame takes the focus. */
function focusPlace(place: HTMLElement) {
  if (place instanceof HTMLIFrameElement) place.contentWindow?.focus()
  else place.focus({ preventScroll: true })
}

/**
 * Keeps what people type from views, which can take the focus at any time. While people type somewhere, a shield lies over
 * all other views: they get the focus by a press on it or by Tab. One that takes it otherwise is hidden.
 */
class KeyboardGuard {
  /** Where people type: a text field of the page, or a frame. */
  #place: HTMLElement | undefined
  /** A view without its shield, in which people scroll while they type elsewhere. */
  #scrolled: HTMLIFrameElement | undefined
  #lastTab: KeyboardEvent | undefined
  #timer: ReturnType<typeof setInterval> | undefined
  #listening = new AbortController()
  readonly #views = new Map<HTMLIFrameElement, GuardedView>()

  /** Returns a function that ends it, also for a frame that can't be seen for a while. */
  guard(frame: HTMLIFrameElement, view: GuardedView): () => void {
    if (this.#views.size === 0) this.#listen()
    this.#views.set(frame, view)
    view.setShielded(this.#place !== undefined)
    return () => {
      this.#views.delete(frame)
      if (this.#place === frame) this.#moveTo(undefined)
      if (this.#views.size === 0) this.#stop()
    }
  }

  /** The user has pressed on the shield of this frame. */
  enter(frame: HTMLIFrameElement) {
    // The press itself moves the focus first.
    setTimeout(() => {
      this.#moveTo(frame)
      focusPlace(frame)
    })
  }

  /** Lifts the shield of this frame until its user types on or leaves it with the mouse. */
  scroll(frame: HTMLIFrameElement) {
    this.#scrolled = frame
    this.#views.get(frame)?.setShielded(false)
  }

  #endScrolling = () => {
    if (this.#scrolled) this.#moveTo(this.#place)
  }

  #moveTo(place: HTMLElement | undefined) {
    this.#place = place
    this.#scrolled = undefined
    for (const [frame, view] of this.#views) view.setShielded(place !== undefined && place !== frame)
  }

  #listen() {
    this.#listening = new AbortController()
    const options = { signal: this.#listening.signal, capture: true }
    const { activeElement } = document
    this.#place = isTextField(activeElement) ? activeElement : undefined
    document.addEventListener('focusin', ({ target }) => this.#enterPage(target), options)
    document.addEventListener(
      'keydown',
      (event) => {
        if (event.key === 'Tab') this.#lastTab = event
      },
      options,
    )
    document.addEventListener('keydown', this.#endScrolling, options)
    document.addEventListener('pointermove', this.#endScrolling, options)
    document.addEventListener('pointerdown', this.#leaveSoon, options)
    document.addEventListener(
      'focusout',
      ({ target }) => !(target instanceof HTMLIFrameElement) && this.#leaveSoon(),
      options,
    )
    window.addEventListener('blur', this.#watch, options)
    window.addEventListener('focus', () => clearInterval(this.#timer), options)
    if (activeElement instanceof HTMLIFrameElement) this.#watch()
  }

  #stop() {
    this.#listening.abort()
    clearInterval(this.#timer)
  }

  #enterPage(target: EventTarget | null) {
    if (target instanceof HTMLIFrameElement) return
    this.#lastTab = undefined
    this.#moveTo(isTextField(target) ? target : undefined)
  }

  /** A field that has closed needs no shield, but for a moment this looks like a theft. */
  #leaveSoon = () => {
    setTimeout(() => document.activeElement === document.body && this.#moveTo(undefined), settling)
  }

  #watch = () => {
    clearInterval(this.#timer)
    this.#timer = setInterval(this.#look, interval)
    this.#look()
  }

  /** In a list, Tab indents and leaves the focus where it is. */
  get #hasTabbed() {
    const tab = this.#lastTab
    return tab && !tab.defaultPrevented && performance.now() - tab.timeStamp < settling
  }

  #look = () => {
    const { activeElement: frame } = document
    if (!(frame instanceof HTMLIFrameElement) || frame === this.#place) return
    const view = this.#views.get(frame)
    if (view && this.#place && !this.#hasTabbed) return this.#giveBack(view, this.#place)
    this.#moveTo(frame)
    // A view can also take the focus while nobody types.
    if (view && navigator.userActivation.isActive) repeatPress(frame)
  }

  #giveBack(thief: GuardedView, place: HTMLElement) {
    // While people scroll in it, the view can also have got the focus by a press.
    if (this.#scrolled && this.#views.get(this.#scrolled) === thief) this.#endScrolling()
    else thief.hide()
    // During the event, Chromium would go on sending keys to the frame.
    setTimeout(() => {
      focusPlace(place)
      if (place instanceof HTMLIFrameElement) this.#views.get(place)?.resume()
    })
  }
}

export const keyboardGuard = new KeyboardGuard()
