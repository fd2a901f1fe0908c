/** Milliseconds after the last turn of the wheel in which the pointer aims at nothing yet. */
const rest = 250
/** Pixels that the pointer moves while a hand only turns the wheel. */
const shake = 8

const below = ({ clientX, clientY }: MouseEvent) => document.elementFromPoint(clientX, clientY)

/** What holds both, as browsers find the target of a click: an icon has many parts. */
function shared(pressed: Element, released: Element | null): Element | null {
  let element: Element | null = pressed
  while (element && !element.contains(released)) element = element.parentElement
  return element
}

/**
 * Covers a field while the wheel scrolls it. The browser finds, marks and paints each part that comes under the pointer,
 * and tells the page of it: that takes a quarter of the time that scrolling costs, and cards would flicker on the way.
 * Answers the function that ends this.
 */
export function coverWhileScrolling(field: HTMLElement, area: HTMLElement): () => void {
  let resting: ReturnType<typeof setTimeout> | undefined
  let turnedAt = { clientX: 0, clientY: 0 }
  /** What a press on the cover was meant for. */
  let pressed: Element | null = null

  function uncover() {
    clearTimeout(resting)
    resting = undefined
    field.removeAttribute('data-covered')
  }

  function turn({ deltaX, deltaY, buttons, clientX, clientY }: WheelEvent) {
    // A wide table in a card scrolls sideways by itself.
    if (Math.abs(deltaX) > Math.abs(deltaY)) return uncover()
    // Who holds a button down selects text or carries something, and needs what is under the pointer.
    if (buttons !== 0) return
    turnedAt = { clientX, clientY }
    clearTimeout(resting)
    resting = setTimeout(uncover, rest)
  }

  function move({ clientX, clientY }: PointerEvent) {
    if (Math.hypot(clientX - turnedAt.clientX, clientY - turnedAt.clientY) > shake) uncover()
  }

  function press(event: PointerEvent) {
    const isOnCover = event.target === field && 'covered' in field.dataset
    if (isOnCover) uncover()
    pressed = isOnCover ? below(event) : null
  }

  /** Who clicks before the cover has gone hits what they see. Browsers open no tab for a middle click that is passed on. */
  function click(event: MouseEvent) {
    const target = pressed && event.target === field ? shared(pressed, below(event)) : null
    pressed = null
    if (!target || target === field || !field.contains(target)) return
    event.stopPropagation()
    target.dispatchEvent(new MouseEvent('click', event))
  }

  const listening = new AbortController()
  const options = { passive: true, signal: listening.signal }
  area.addEventListener('wheel', turn, options)
  // Not at the turn itself: that may be meant for a map or a chart in a card.
  area.addEventListener('scroll', () => field.toggleAttribute('data-covered', resting !== undefined), options)
  area.addEventListener('pointermove', move, options)
  field.addEventListener('pointerdown', press, options)
  field.addEventListener('click', click, options)
  return () => {
    listening.abort()
    uncover()
  }
}
