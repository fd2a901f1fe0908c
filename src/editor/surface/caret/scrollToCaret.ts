/**
 * Scrolls until the caret is in view, and free of what floats above the text: the framework ignores the scroll padding, and
 * would leave it below the toolbar.
 */
export function scrollToCaret() {
  const { focusNode, focusOffset = 0 } = window.getSelection() ?? {}
  if (!focusNode) return
  const caret = new Range()
  caret.setStart(focusNode, focusOffset)
  scrollToPlace(caret)
}

/** Scrolls no further than it must to bring a place in the text into view. */
export function scrollToPlace(caret: Range) {
  for (let box = caret.startContainer.parentElement; box; box = box.parentElement) {
    const style = getComputedStyle(box)
    if (!/auto|scroll/.test(style.overflow)) continue
    const place = caret.getBoundingClientRect()
    // Some browsers don't tell where the caret is in an empty line.
    if (place.height === 0) return
    const view = box.getBoundingClientRect()
    const padding = (side: 'Top' | 'Bottom' | 'Left' | 'Right') =>
      Number.parseFloat(style[`scrollPadding${side}`]) || 0
    box.scrollBy({
      behavior: 'instant',
      top: distance(place.top, place.bottom, view.top + padding('Top'), view.bottom - padding('Bottom')),
      left: distance(place.left, place.right, view.left + padding('Left'), view.right - padding('Right')),
    })
  }
}

/** How far something must move until it is between two edges. */
const distance = (start: number, end: number, from: number, to: number) =>
  Math.min(start - from, 0) || Math.max(end - to, 0)
