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
  /** Called when the user has entered or left the view. The page gets no focus events for frames. */
  onFocusChange: (hasFocus: boolean) => void
}

const isTextField = (target: EventTarget | null | undefined): target is HTMLElement =>
  target instanceof HTMLElement && (isFormField(target) || target.isContentEditable)

const isTyping = (place: HTMLElement | undefined) => place instanceof HTMLIFrameElement || isTextField(place)

/** Focuses the window of an iframe: the element itself would stay active when another frame steals the focus. */
function focusPlace(place: HTMLElement) {
  if (place instanceof HTMLIFrameElement) place.contentWindow?.focus()
  else place.focus({ preventScroll: true })
}

/** Waits first, as it looks the same for a moment when a view steals the focus. */
function whenNothingIsFocused(act: () => void) {
  setTimeout(() => document.activeElement === document.body && act(), settling)
}

/** The frame that the user enters from this button by Tab. */
const frameBehind = (place: HTMLElement | undefined) =>
  place?.matches('.view-entrance') ? place.nextElementSibling : undefined

/** Whether the user is about to enter this frame: from the button before it, or from the window around it. */
const leadsTo = (place: HTMLElement, frame: HTMLIFrameElement) =>
  frameBehind(place) === frame || place.contains(frame)

/**
 * Protects what the user types from views, which can take the focus at any time. While the user is typing, a shield covers
 * all other views, which get the focus only by a click on it or by Tab. A view that takes it otherwise is hidden.
 */
class KeyboardGuard {
  /**
   * The element that the user is typing in: a text field of the page, or an iframe. For people who move by keyboard it is any
   * element, as they type on when they have reached the next field.
   */
  #place: HTMLElement | undefined
  /** The view whose shield is lifted, so that the user can scroll in it while the focus is elsewhere. */
  #scrolled: HTMLIFrameElement | undefined
  #lastTab: KeyboardEvent | undefined
  /** The last key may have opened an App, whose page then focuses its own field. */
  #isOpening = false
  #timer: ReturnType<typeof setInterval> | undefined
  #isListening = false
  readonly #views = new Map<HTMLIFrameElement, GuardedView>()

  /** Returns a cleanup function. Also call it when the frame is hidden. */
  guard(frame: HTMLIFrameElement, view: GuardedView): () => void {
    this.#listen()
    // Not every browser fires an event when a focused field is removed.
    if (this.#place?.isConnected === false) this.#leave()
    this.#views.set(frame, view)
    if (this.#isOpening && !isTextField(this.#place)) this.#moveTo(frame)
    view.setShielded(this.#isClosedTo(frame))
    return () => {
      if (this.#place === frame) this.#leave()
      this.#views.delete(frame)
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

  /** The element that the user has focused, even if a view has just taken the focus from it. */
  get focused(): Element | null {
    return this.#place ?? document.activeElement
  }

  #endScrolling = () => {
    if (this.#scrolled) this.#moveTo(this.#place)
  }

  #isClosedTo = (frame: HTMLIFrameElement) =>
    this.#place !== undefined && this.#place !== frame && !leadsTo(this.#place, frame)

  #viewIn = (place: HTMLElement | undefined) =>
    place instanceof HTMLIFrameElement ? this.#views.get(place) : undefined

  #moveTo(place: HTMLElement | undefined) {
    const former = this.#place
    this.#place = place
    this.#scrolled = undefined
    for (const [frame, view] of this.#views) view.setShielded(this.#isClosedTo(frame))
    if (former === place) return
    this.#viewIn(former)?.onFocusChange(false)
    this.#viewIn(place)?.onFocusChange(true)
  }

  /**
   * Lifts all shields, unless the user's field was removed together with its widget. This happens when the view below is
   * closed, and the user may be typing on, which another view could have waited for.
   */
  #leave = () => {
    const isWidgetGone = this.#place?.isConnected === false && this.#place.closest('.host-widget')
    if (!isWidgetGone) this.#moveTo(undefined)
  }

  /** Listens until the page is closed: the user may already be typing when the next view appears. */
  #listen() {
    if (this.#isListening) return
    this.#isListening = true
    const { activeElement } = document
    this.#place = isTextField(activeElement) ? activeElement : undefined
    const listen = <Type extends keyof DocumentEventMap>(
      type: Type,
      listener: (event: DocumentEventMap[Type]) => void,
    ) => document.addEventListener(type, listener, true)
    listen('focusin', ({ target }) => this.#enterPage(target))
    listen('focusout', ({ target }) => {
      if (!(target instanceof HTMLIFrameElement)) whenNothingIsFocused(this.#leave)
    })
    listen('keydown', (event) => {
      if (event.key === 'Tab') this.#lastTab = event
      this.#isOpening = ['Enter', ' '].includes(event.key) && !isTextField(event.target)
      this.#endScrolling()
    })
    listen('pointermove', ({ target }) => {
      const isOverView = target instanceof Element && target.matches('.view-shield')
      // Who was on a button goes on by mouse. Otherwise the first click in the view would be lost.
      if (isOverView && !isTyping(this.#place)) this.#moveTo(undefined)
      else this.#endScrolling()
    })
    listen('pointerdown', ({ target }) => {
      const isElsewhere = !(target instanceof Node && this.#place?.contains(target))
      if (isElsewhere) whenNothingIsFocused(() => this.#moveTo(undefined))
    })
    window.addEventListener('blur', this.#watch)
    window.addEventListener('focus', () => clearInterval(this.#timer))
    if (activeElement instanceof HTMLIFrameElement) this.#watch()
  }

  #enterPage(target: EventTarget | null) {
    if (target instanceof HTMLIFrameElement) return
    this.#lastTab = undefined
    const isPlace = target instanceof HTMLElement && (target.matches(':focus-visible') || isTextField(target))
    this.#moveTo(isPlace ? target : undefined)
  }

  #watch = () => {
    clearInterval(this.#timer)
    this.#timer = setInterval(this.#look, interval)
    this.#look()
  }

  /** Whether the user can have moved the focus into this frame by Tab. Each press moves it once. */
  #hasTabbedInto(frame: HTMLIFrameElement) {
    if (this.#place && leadsTo(this.#place, frame)) return true
    const tab = this.#lastTab
    // In a list, Tab indents instead.
    if (!tab || tab.defaultPrevented || performance.now() - tab.timeStamp >= settling) return false
    return !frameBehind(this.#place) || tab.shiftKey
  }

  #look = () => {
    const { activeElement: frame } = document
    if (!(frame instanceof HTMLIFrameElement) || frame === this.#place) return
    const view = this.#views.get(frame)
    if (view && this.#place && !this.#hasTabbedInto(frame)) return this.#giveBack(view, this.#place)
    this.#lastTab = undefined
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
