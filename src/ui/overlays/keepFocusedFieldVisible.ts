/**
 * For the `ref` of a scrolling body: scrolls the focused field into view when the body shrinks, as the phone's keyboard
 * may then cover it.
 */
export function keepFocusedFieldVisible(body: HTMLElement | null) {
  if (!body) return
  const observer = new ResizeObserver(() => {
    const field = document.activeElement
    if (field && body.contains(field)) field.scrollIntoView({ block: 'nearest' })
  })
  observer.observe(body)
  return () => observer.disconnect()
}
