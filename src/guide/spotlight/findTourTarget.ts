export interface Spotlight {
  left: number
  top: number
  width: number
  height: number
}

/** Pixels between the element and the edge of the spotlight. */
const margin = 7
/** The minimum distance between the spotlight and the window's edge. */
const edge = 8

/**
 * Returns the first visible match. Entries of a closed drawer are left of the window, and hidden elements have no size.
 */
export const findTourElement = (selector: string, page: Document = document): Element | undefined =>
  [...page.querySelectorAll(selector)].find((element) => {
    const { right, bottom, width, height } = element.getBoundingClientRect()
    return width > 0 && height > 0 && right > 0 && bottom > 0 && !element.closest('[inert]')
  })

export function spotlightOf(element: Element): Spotlight {
  const { left, top, width, height } = element.getBoundingClientRect()
  return {
    left: Math.max(edge, left - margin),
    top: Math.max(edge, top - margin),
    width: width + 2 * margin,
    height: height + 2 * margin,
  }
}

export const isSameSpotlight = (one?: Spotlight, other?: Spotlight) =>
  one?.left === other?.left &&
  one?.top === other?.top &&
  one?.width === other?.width &&
  one?.height === other?.height
