/**
 * Enter and Escape that are held too long press once. Repeated, they would answer the menu that the first press has
 * opened, unread, or close all layers down to the page.
 */
export function guardHeldKeys() {
  let pressed: EventTarget | null = null
  function guard(event: KeyboardEvent) {
    const { key, repeat, target } = event
    if (!repeat) pressed = target
    else if (key === 'Escape' || (key === 'Enter' && !(target === pressed && hasLines(target)))) {
      event.preventDefault()
      event.stopImmediatePropagation()
    }
  }
  window.addEventListener('keydown', guard, { capture: true })
}

/** Enter that is held in a text writes empty lines. */
const hasLines = (target: EventTarget | null) =>
  target instanceof Element && target.matches('textarea, [contenteditable]')
