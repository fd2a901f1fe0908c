export interface Spotlight {
  left: number
  top: number
  width: number
  height: number
}

/** Pixels of light around the element. */
const margin = 7
/** The light keeps this distance from the edges of the window. */
const edge = 8

/**
 * Returns the place of the first matching element that can be seen. The entry of a closed drawer lies left of the window,
 * and hidden ones have no size.
 */
export function findTourTarget(selector: string, page: Document = document): Spotlight | undefined {
  for (const element of page.querySelectorAll(selector)) {
    const { left, top, right, bottom, width, height } = element.getBoundingClientRect()
    if (width === 0 || height === 0 || right <= 0 || bottom <= 0 || element.closest('[inert]')) continue
    return {
      left: Math.max(edge, left - margin),
      top: Math.max(edge, top - margin),
      width: width + 2 * margin,
      height: height + 2 * margin,
    }
  }
  return undefined
}

export const isSameSpotlight = (one?: Spotlight, other?: Spotlight) =>
  one?.left === other?.left &&
  one?.top === other?.top &&
  one?.width === other?.width &&
  one?.height === other?.height
