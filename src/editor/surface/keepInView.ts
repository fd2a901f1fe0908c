/** Frames after which the blocks around the target have their real height. */
const settlingFrames = 20

/** Where an element belongs: at an edge of what scrolls, or at a distance from the top of the window. */
type Place = ScrollLogicalPosition | { region: Element; top: number }

/**
 * Scrolls to an element and corrects the position for some frames: blocks out of view only have an estimated height, and
 * are laid out while the target comes nearer.
 */
export function keepInView(find: () => Element | null | undefined, place: Place) {
  whileSettling(() => {
    const element = find()
    if (typeof place === 'string') {
      // Safari doesn't scroll to what is not rendered, but to the chunk around it.
      if (!element?.checkVisibility({ contentVisibilityAuto: true }))
        element?.closest('[data-slate-chunk]')?.scrollIntoView({ behavior: 'instant', block: place })
      element?.scrollIntoView({ behavior: 'instant', block: place })
    } else if (element) {
      const top = element.getBoundingClientRect().top - place.top
      place.region.scrollBy({ behavior: 'instant', top })
    }
  })
}

/** Scrolls now and in the next frames. */
export function whileSettling(scroll: () => void, frames = settlingFrames) {
  scroll()
  if (frames > 1) requestAnimationFrame(() => whileSettling(scroll, frames - 1))
}
