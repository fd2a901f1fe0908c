/** Frames after which the blocks around the target have their real height. */
const settlingFrames = 20

/**
 * Scrolls to an element and corrects the position for some frames: blocks out of view only have an estimated height, and
 * are laid out while the target comes nearer.
 */
export function keepInView(find: () => Element | null | undefined, block: ScrollLogicalPosition) {
  let frames = 0
  const scroll = () => {
    find()?.scrollIntoView({ behavior: 'instant', block })
    frames += 1
    if (frames < settlingFrames) requestAnimationFrame(scroll)
  }
  scroll()
}
