import { doubleTapDistance } from './trackPress.ts'

/** What is pressed as a whole. All else belongs to the page, or to the layer above it. */
const things = 'a, button, input, label, select, summary, textarea, [role], article, body > *'

/** What has begun to work may be done already, and would be done twice. What has opened something would close it. */
const pressedOnce = 'button[aria-busy], button[aria-expanded]'

/** Milliseconds in which nobody has read what a tap has brought. */
const readingTime = 500

/** What lies in one place. */
interface Seen {
  thing: Element | null
  /** `data-about`, or what a button does: its name, whose figures may count the presses. */
  purpose?: string
}

/** What a key has pressed last, and what that was about. */
interface Named {
  thing: Element | null
  about?: string
  at: number
}

/**
 * Quick clicks in one place reach only what was there at the first one. A button or card that comes under the pointer
 * meanwhile would be pressed unread.
 */
export function guardDoubleClicks() {
  let first = { x: 0, y: 0, seen: see(null) }
  let last = { x: 0, y: 0, answeredAt: 0 }
  let named: Named = { thing: null, at: 0 }
  let isTouch = false
  let isIgnored = false

  /** Slow phones show late what a tap has brought. */
  const isQuick = ({ clientX, clientY, timeStamp }: MouseEvent) =>
    timeStamp - last.answeredAt < readingTime &&
    Math.hypot(clientX - last.x, clientY - last.y) < doubleTapDistance

  /** Phones may report each tap as a first click. */
  const isSecond = (event: MouseEvent) => event.detail > 1 || (isTouch && isQuick(event))

  function isStray(event: MouseEvent, seen: Seen) {
    if (isSame(seen, first.seen)) return isSecond(event) && seen.thing?.matches(pressedOnce) === true
    // The button beside the first one was there, too.
    return !isSame(see(document.elementFromPoint(first.x, first.y)), first.seen)
  }

  /** The button that has the focus may be about the next note by now, which nobody has read. */
  function guardKey(event: MouseEvent, thing: Element | null) {
    const about = aboutOf(thing)
    const isSoon = thing === named.thing && event.timeStamp - named.at <= readingTime
    if (isSoon && about !== named.about) ignore(event)
    else named = { thing, about, at: event.timeStamp }
  }

  function guard(event: MouseEvent) {
    const { target, detail, clientX: x, clientY: y } = event
    const seen = see(target)
    // Keys, screen readers and scripts press what they name, wherever it is.
    if (detail === 0) return guardKey(event, seen.thing)
    if (!isSecond(event)) first = { x, y, seen }
    isIgnored = isStray(event, seen)
    if (isIgnored) ignore(event)
    const click = { x, y, answeredAt: Number.POSITIVE_INFINITY }
    last = click
    setTimeout(() => {
      click.answeredAt = performance.now()
    })
  }

  const options = { capture: true }
  window.addEventListener(
    'pointerdown',
    (event) => {
      isTouch = event.pointerType === 'touch'
      // It would close the menu that the first click has opened.
      if (isQuick(event) && isStray(event, see(event.target))) event.stopImmediatePropagation()
    },
    options,
  )
  // Some menus open before the click, and a text that has just opened would select a word, which the next key replaces.
  window.addEventListener(
    'mousedown',
    (event) => isSecond(event) && isStray(event, see(event.target)) && ignore(event),
    options,
  )
  window.addEventListener('click', guard, options)
  window.addEventListener('dblclick', (event) => isIgnored && ignore(event), options)
}

const aboutOf = (thing: Element | null) => thing?.closest<HTMLElement>('[data-about]')?.dataset.about

function see(target: EventTarget | null): Seen {
  const thing = target instanceof Element ? target.closest(things) : null
  // A click on a label is also one on its field.
  if (thing instanceof HTMLLabelElement) return { thing: thing.control ?? thing }
  const about = aboutOf(thing)
  if (about !== undefined || !(thing instanceof HTMLButtonElement)) return { thing, purpose: about }
  return { thing, purpose: (thing.ariaLabel ?? thing.textContent).replace(/\p{N}+/gu, '') }
}

const isSame = (one: Seen, other: Seen) => one.thing === other.thing && one.purpose === other.purpose

function ignore(event: Event) {
  event.preventDefault()
  event.stopImmediatePropagation()
}
