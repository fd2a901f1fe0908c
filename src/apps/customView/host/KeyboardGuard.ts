import { isFormField } from '../../../editor/surface/keyboard/isFormField.ts'
import { repeatPress } from './repeatPress.ts'

/** The time for the focus to settle after Tab, or after its field was removed, in milliseconds. */
const settling = 500

/** The polling interval in milliseconds. When the focus moves from one frame to another, no event fires on the page. */
const interval = 50

/** The callbacks of a view. */
interface GuardedView {
  setShielded: (isShielded: boolean) => void
  /** Called when the view has stolen the focus while the user was typing elsewhere. */
  hide: () => void
  /** Focuses the field in the view that had the focus last. */
  resume: () => void
}

const isTextField = (target: EventTarget | null): target is HTMLElement =>
  target instanceof HTMLElement && (isFormField(target) || target.isContentEditable)

/** Focuses the window of an iframe: the element itself would stay active when another frame steals the focus. */
function focusPlace(place: HTMLElement) {
  if (place instanceof HTMLIFrameElement) place.contentWindow?.focus()
  else place.focus({ preventScroll: true })
}

/**
 * Protects what the user types from views, which can take the focus at any time. While the user is typing, a shield covers
 * all other views, which get the focus only by a click on it or by Tab. A view that takes it otherwise is hidden.
 */
class KeyboardGuard {
  /** The element that the user is typing in: a text field of the page, or an iframe. */
  #place: HTMLElement | undefined
  /** The view whose shield is lifted, so that the user can scroll in it while the focus is elsewhere. */
  #scrolled: HTMLIFrameElement | undefined
  #lastTab: KeyboardEvent | undefined
  #timer: ReturnType<typeof setInterval> | undefined
  #listening = new AbortController()
  readonly #views = new Map<HTMLIFrameElement, GuardedView>()

  /** Returns a cleanup function. Also call it when the frame is hidden. */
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

  /** Called when the user has clicked the shield of this frame. */
  enter(frame: HTMLIFrameElement) {
    // Wait until the click itself has moved the focus.
    setTimeout(() => {
      this.#moveTo(frame)
      focusPlace(frame)
    })
  }

  /** Lifts the shield of this frame until the user types or moves the pointer out of it. */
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

  /** Lifts all shields if the focused field was removed. Waits first, as a stolen focus looks the same for a moment. */
  #leaveSoon = () => {
    setTimeout(() => document.activeElement === document.body && this.#moveTo(undefined), settling)
  }

  #watch = () => {
    clearInterval(this.#timer)
    this.#timer = setInterval(this.#look, interval)
    this.#look()
  }

  /** Whether Tab has moved the focus. In a list it indents instead. */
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
    // Not if the view has taken the focus without a click.
    if (view && navigator.userActivation.isActive) repeatPress(frame)
  }

  #giveBack(thief: GuardedView, place: HTMLElement) {
    // While the user scrolls in the view, a click may have given it the focus.
    if (this.#scrolled && this.#views.get(this.#scrolled) === thief) this.#endScrolling()
    else thief.hide()
    // Within the event handler, Chromium would keep sending keys to the frame.
    setTimeout(() => {
      focusPlace(place)
      if (place instanceof HTMLIFrameElement) this.#views.get(place)?.resume()
    })
  }
}

export const keyboardGuard = new KeyboardGuard()
