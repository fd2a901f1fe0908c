/**
 * For the `ref` of a scrolling body: when a phone's keyboard takes a part of its place, the field that is being
 * written in may lie in that part.
 */
export function keepFieldInSight(body: HTMLElement | null) {
  if (!body) return
  const sizes = new ResizeObserver(() => {
    const field = document.activeElement
    if (field && body.contains(field)) field.scrollIntoView({ block: 'nearest' })
  })
  sizes.observe(body)
  return () => sizes.disconnect()
}
