import { inlineSign } from '../../platform/inlinePosition.ts'

interface Size {
  width: number
  height: number
}

/** The minimum distance between a panel and the window's edges, in pixels. */
const margin = 10

/** Returns a panel's position below the anchor, or above it if there is no room. */
export function placeBeside(anchor: DOMRect | undefined, panel: Size, view: Size) {
  if (!anchor) return { top: 0, left: 0 }
  const below = anchor.bottom || anchor.top
  const start = inlineSign() > 0 ? anchor.left : anchor.right - panel.width
  const left = start + panel.width > view.width ? view.width - panel.width - margin : start
  return {
    top: below + panel.height > view.height ? Math.max(margin, anchor.top - panel.height) : below + 5,
    left: Math.max(margin, left),
  }
}
