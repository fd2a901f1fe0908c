import { doubleTapDistance } from './trackPress.ts'

/** What is pressed as a whole. All else belongs to the page, or to the layer above it. */
const things = 'a, button, input, label, select, summary, textarea, [role], article, body > *'

/** Milliseconds in which nobody has read what a tap has brought. */
const readingTime = 500

/** What lies in one place. */
interface Seen {
  thing: Element | null
  /** `data-about`, or what a button does: its name, whose figures may count the presses. */
  purpose?: string
}

/**
 * Quick clicks in one place reach only what was there at the first one. A button or card that comes under the pointer
 * meanwhile would be pressed unread.
 */
export function guardDoubleClicks() {
  let first = { x: 0, y: 0, seen: see(null) }
  let last = { x: 0, y: 0, answeredAt: 0 }
  let isTouch = false
  let isIgnored = false

  /** Phones may report each tap as a first click, and slow ones show late what it has brought. */
  const isSecond = ({ detail, clientX, clientY, timeStamp }: MouseEvent) =>
    detail > 1 ||
    (isTouch &&
      timeStamp - last.answeredAt < readingTime &&
      Math.hypot(clientX - last.x, clientY - last.y) < doubleTapDistance)

  /** The button beside the first one was there, too. */
  const isUnread = (seen: Seen) =>
    !isSame(seen, first.seen) && !isSame(see(document.elementFromPoint(first.x, first.y)), first.seen)

  function guard(event: MouseEvent) {
    const { target, detail, clientX: x, clientY: y } = event
    // Keys, screen readers and scripts press what they name, wherever it is.
    if (detail === 0) return
    const seen = see(target)
    const isAgain = isSecond(event)
    if (!isAgain) first = { x, y, seen }
    const click = { x, y, answeredAt: Number.POSITIVE_INFINITY }
    last = click
    setTimeout(() => {
      click.answeredAt = performance.now()
    })
    // What the first click has begun may be done already, and would be done twice.
    const isBusy = isAgain && isSame(seen, first.seen) && seen.thing?.hasAttribute('aria-busy') === true
    isIgnored = isBusy || isUnread(seen)
    if (isIgnored) ignore(event)
  }

  const options = { capture: true }
  window.addEventListener(
    'pointerdown',
    ({ pointerType }) => {
      isTouch = pointerType === 'touch'
    },
    options,
  )
  // In a text that has just opened, it would select a word, which the next key replaces.
  window.addEventListener(
    'mousedown',
    (event) => isSecond(event) && isUnread(see(event.target)) && ignore(event),
    options,
  )
  window.addEventListener('click', guard, options)
  window.addEventListener('dblclick', (event) => isIgnored && ignore(event), options)
}

function see(target: EventTarget | null): Seen {
  const thing = target instanceof Element ? target.closest(things) : null
  // A click on a label is also one on its field.
  if (thing instanceof HTMLLabelElement) return { thing: thing.control ?? thing }
  const about = thing?.closest<HTMLElement>('[data-about]')?.dataset.about
  if (about !== undefined || !(thing instanceof HTMLButtonElement)) return { thing, purpose: about }
  return { thing, purpose: (thing.ariaLabel ?? thing.textContent).replace(/\p{N}+/gu, '') }
}

const isSame = (one: Seen, other: Seen) => one.thing === other.thing && one.purpose === other.purpose

function ignore(event: Event) {
  event.preventDefault()
  event.stopImmediatePropagation()
}
