/** Milliseconds in which nobody has read what a press has brought. */
const readingTime = 500

/** Quick clicks in one place press no button that has come or changed its name since the first one. */
export function guardDoubleClicks() {
  let first = see(null)
  let last = { x: 0, y: 0, at: Number.NEGATIVE_INFINITY }
  let isTouch = false
  function guard(event: MouseEvent) {
    const { target, detail, clientX: x, clientY: y, timeStamp: at } = event
    // A key presses what has the focus.
    if (detail === 0) return
    const seen = see(target)
    const isQuick = at - last.at < readingTime && Math.hypot(x - last.x, y - last.y) < 30
    // Phones may report each tap as a first click.
    const isSecond = detail > 1 || (isTouch && isQuick)
    last = { x, y, at }
    if (!isSecond) first = seen
    else if (seen.button !== first.button || seen.name !== first.name) {
      event.preventDefault()
      event.stopImmediatePropagation()
    }
  }
  const options = { capture: true }
  window.addEventListener(
    'pointerdown',
    ({ pointerType }) => {
      isTouch = pointerType === 'touch'
    },
    options,
  )
  window.addEventListener('click', guard, options)
}

function see(target: EventTarget | null) {
  const button = target instanceof Element ? target.closest('button') : null
  return { button, name: button?.ariaLabel ?? button?.textContent }
}
