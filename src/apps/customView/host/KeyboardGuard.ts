import { isFormField } from '../../../editor/surface/keyboard/isFormField.ts'
import { repeatPress } from './repeatPress.ts'

/** How long Shift+Tab may take to move the focus, in milliseconds. */
const settling = 500

/** How long the browser remembers a press, in milliseconds. */
const pressMemory = 5000

/** The polling interval in milliseconds. When the focus moves from one frame to another, no event fires on the page. */
const interval = 50

/** The callbacks of a view. */
interface GuardedView {
  setShielded: (isShielded: boolean) => void
  /** Called when the view has stolen the focus while the user was typing elsewhere, or may have done so. */
  hide: (isThief: boolean) => void
  /** Focuses the field in the view that had the focus last. */
  resume: () => void
  /** Called when the user has entered or left the view. The page gets no focus events for frames. */
  onFocusChange: (hasFocus: boolean) => void
}

/** Whether the user types here, or will in the next field: nobody uses a view behind a dialog. */
const isTyping = (place: HTMLElement | undefined) =>
  place instanceof HTMLIFrameElement ||
  (place !== undefined && (isFormField(place) || place.isContentEditable)) ||
  Boolean(place?.closest('[role="dialog"], [role="alertdialog"]'))

/** Whether Tab leads into this frame: from the button before it, or from the window around it. */
const leadsTo = (place: HTMLElement | undefined, frame: HTMLIFrameElement) =>
  place?.matches('.view-entrance') ? place.nextElementSibling === frame : place?.contains(frame)

/**
 * Protects what the user types from views, which can take the focus at any time. A view is closed unless the user has entered
 * it: by a press, by Tab, or because they have opened it. A shield covers the others, and the focus that they take is given back.
 */
class KeyboardGuard {
  /** What the user has focused last: an element of the page, which may be gone, or the view that they are in. */
  #place: HTMLElement | undefined
  #isByKeyboard = false
  /** The view that the user has just opened. It may focus a field of its own. */
  #opened: HTMLIFrameElement | undefined
  /** The view whose shield is lifted while the mouse is over it. Somebody who types elsewhere can only scroll there. */
  #hovered: HTMLIFrameElement | undefined
  /** The last Shift+Tab, which enters a view from behind. */
  #backTab: KeyboardEvent | undefined
  /** Whether the mouse was used last. Before a finger touches a view, the page gets no events. */
  #hasMouse = matchMedia('(hover: hover)').matches
  /** When somebody has last pressed something outside of all frames. */
  #lastPress = 0
  #timer: ReturnType<typeof setInterval> | undefined
  #isListening = false
  readonly #views = new Map<HTMLIFrameElement, GuardedView>()

  /** Returns a cleanup function. */
  guard(frame: HTMLIFrameElement, view: GuardedView): () => void {
    this.#listen()
    this.#views.set(frame, view)
    this.#update()
    return () => {
      const { activeElement } = document
      if (this.#place === frame) view.onFocusChange(false)
      // A frame that is removed takes a stolen focus along, and typed letters would be lost.
      else if (isTyping(this.#place) && (activeElement === frame || activeElement === document.body)) {
        this.#returnFocus()
      }
      this.#views.delete(frame)
    }
  }

  /** Called when the user has opened the view. */
  open(frame: HTMLIFrameElement) {
    if (this.#place?.isConnected && isTyping(this.#place)) return
    this.#opened = frame
    this.#update()
  }

  /** Called when the frame is hidden. The focus would stay in it. */
  leave(frame: HTMLIFrameElement) {
    if (this.#opened === frame) this.#opened = undefined
    if (this.#place !== frame) return
    frame.blur()
    this.#moveTo(undefined)
  }

  /** Called when the user has clicked the shield of this frame. */
  enter(frame: HTMLIFrameElement, onEntered?: () => void) {
    // Wait until the click itself has moved the focus.
    setTimeout(() => {
      this.#moveTo(frame)
      frame.contentWindow?.focus()
      onEntered?.()
    })
  }

  /** Whether the user has just pressed in this view. The browser says that they have pressed somewhere, and the page hears all others. */
  isPressed(frame: HTMLIFrameElement): boolean {
    this.#look()
    const isElsewhere = performance.now() - this.#lastPress < pressMemory
    return frame === this.#place && navigator.userActivation.isActive && !isElsewhere
  }

  /** Lifts the shield of this frame until the user types or moves the pointer out of it. */
  hover(frame: HTMLIFrameElement | undefined) {
    if (this.#hovered === frame) return
    this.#hovered = frame
    this.#update()
  }

  /** Hides all views that the user isn't in. Call it when a view has kept the page too busy to notice a stolen focus. */
  hideOthers() {
    if (!isTyping(this.#place)) return
    for (const [frame, view] of this.#views) if (frame !== this.#place && !frame.hidden) view.hide(false)
    this.#returnFocus()
  }

  #isOpen(frame: HTMLIFrameElement) {
    if (frame.hidden) return false
    if (frame === this.#place || frame === this.#opened || leadsTo(this.#place, frame)) return true
    return !isTyping(this.#place) && (frame === this.#hovered || !this.#hasMouse)
  }

  #update() {
    for (const [frame, view] of this.#views) view.setShielded(frame !== this.#hovered && !this.#isOpen(frame))
  }

  #viewIn = (place: HTMLElement | undefined) =>
    place instanceof HTMLIFrameElement ? this.#views.get(place) : undefined

  #moveTo(place: HTMLElement | undefined) {
    const former = this.#place
    this.#place = place
    this.#isByKeyboard = place?.matches(':focus-visible') ?? false
    this.#opened = undefined
    this.#hovered = undefined
    this.#backTab = undefined
    this.#update()
    if (former === place) return
    this.#viewIn(former)?.onFocusChange(false)
    this.#viewIn(place)?.onFocusChange(true)
  }

  /** Listens until the page is closed: the user may already be typing when the next view appears. */
  #listen() {
    if (this.#isListening) return
    this.#isListening = true
    // The press that has opened the first view.
    this.#lastPress = performance.now()
    const { activeElement } = document
    if (activeElement instanceof HTMLElement && activeElement !== document.body) this.#moveTo(activeElement)
    const listen = <Type extends keyof DocumentEventMap>(
      type: Type,
      listener: (event: DocumentEventMap[Type]) => void,
    ) => document.addEventListener(type, listener, true)
    listen('focusin', ({ target }) => {
      if (target instanceof HTMLElement && !(target instanceof HTMLIFrameElement)) this.#moveTo(target)
    })
    for (const type of ['pointerdown', 'pointerup', 'keydown'] as const) {
      listen(type, ({ isTrusted }) => {
        if (isTrusted) this.#lastPress = performance.now()
      })
    }
    listen('keydown', (event) => {
      this.#backTab = event.key === 'Tab' && event.shiftKey ? event : undefined
      // Control silences a screen reader, and arrows scroll, while an App loads that the user is waiting for.
      if (event.key.length === 1) this.#opened = undefined
      this.#hovered = undefined
      this.#update()
    })
    listen('pointerdown', ({ target, pointerType }) => {
      // Presses in a view are repeated as those of a mouse. Don't update the shields here, or a press on one would be lost.
      if (!(target instanceof HTMLIFrameElement)) this.#hasMouse = pointerType !== 'touch'
    })
    listen('pointermove', ({ target, pointerType }) => {
      if (pointerType === 'touch') return
      this.#hasMouse = true
      // The shield has just been lifted, and the frame's own process doesn't get the events yet.
      if (target === this.#hovered) return
      // After closing a dialog or an App, people go on by mouse. Otherwise, the first click in the next view would be lost.
      if (this.#place?.isConnected === false) this.#place = undefined
      const shield = target instanceof Element && target.matches('.view-shield') ? target : undefined
      const frame = shield?.previousElementSibling
      this.hover(frame instanceof HTMLIFrameElement && !isTyping(this.#place) ? frame : undefined)
    })
    listen('click', () => {
      if (document.activeElement === document.body) this.#moveTo(undefined)
    })
    window.addEventListener('blur', this.#watch)
    window.addEventListener('focus', () => clearInterval(this.#timer))
    if (activeElement instanceof HTMLIFrameElement) this.#watch()
  }

  #watch = () => {
    clearInterval(this.#timer)
    this.#timer = setInterval(this.#look, interval)
    this.#look()
  }

  #hasTabbedBack() {
    const tab = this.#backTab
    // In a list, Tab indents instead.
    return tab && !tab.defaultPrevented && performance.now() - tab.timeStamp < settling
  }

  #look = () => {
    const { activeElement: frame } = document
    if (!(frame instanceof HTMLIFrameElement) || frame === this.#place) return
    const view = this.#views.get(frame)
    if (view && !this.#isOpen(frame) && !this.#hasTabbedBack()) return this.#giveBack(frame, view)
    this.#moveTo(frame)
    // Not if the view has taken the focus without a click.
    if (view && navigator.userActivation.isActive) repeatPress(frame)
  }

  #giveBack(thief: HTMLIFrameElement, view: GuardedView) {
    // While the user scrolls in the view, a click may have given it the focus.
    if (thief === this.#hovered) this.hover(undefined)
    else if (thief.hidden || this.#isByKeyboard || isTyping(this.#place)) view.hide(true)
    this.#returnFocus()
  }

  #returnFocus() {
    const place = this.#place
    // Within the event handler, Chromium would keep sending keys to the frame.
    setTimeout(() => {
      const { activeElement } = document
      if (activeElement instanceof HTMLIFrameElement && activeElement !== place) activeElement.blur()
      // The element of a frame would stay active when another frame steals the focus.
      if (place instanceof HTMLIFrameElement) place.contentWindow?.focus()
      else place?.focus({ preventScroll: true })
      this.#viewIn(place)?.resume()
    })
  }
}

export const keyboardGuard = new KeyboardGuard()
