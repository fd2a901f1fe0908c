/** Frames in which the text around a place may still get its real height. */
const settling = 20

/**
 * Scrolls to a place in a text and holds it there for a moment. Text out of sight has no height of its own until it comes
 * near, so that the way to the place grows and shrinks.
 */
export function holdInSight(find: () => Element | null | undefined, block: ScrollLogicalPosition) {
  let frames = 0
  const hold = () => {
    find()?.scrollIntoView({ behavior: 'instant', block })
    frames += 1
    if (frames < settling) requestAnimationFrame(hold)
  }
  hold()
}
