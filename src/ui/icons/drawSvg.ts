type Draw = (holder: HTMLElement | null) => void

const drawings = new Map<string, Draw>()

/**
 * The ref that puts a drawing of this build into an element. Its text is read once and copied from then on: every card
 * of a list has several icons, and to read each anew took longer than the card's own text.
 */
export function drawSvg(svg: string): Draw {
  const known = drawings.get(svg)
  if (known) return known
  const model = document.createRange().createContextualFragment(svg)
  const draw: Draw = (holder) => holder?.replaceChildren(model.cloneNode(true))
  drawings.set(svg, draw)
  return draw
}
