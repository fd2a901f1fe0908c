import { clamp } from '../../platform/clamp.ts'
import { inlineSign } from '../../platform/inlinePosition.ts'

/** Pixels from the window's top left corner. */
export interface Position {
  x: number
  y: number
}

export interface Size {
  width: number
  height: number
}

/** The edges of a box, for comparing two boxes. */
type Edges = Pick<DOMRect, 'left' | 'top' | 'right' | 'bottom'>

/** Width and height in pixels, unless a companion replaces the mascot. */
export const mascotSize = 72
const mascotMargin = 8
const cornerOffset = 18
const panelMargin = 12
/** Pixels between the mascot and a button that it avoids. */
export const avoidanceGap = 12

export const viewportSize = (): Size =>
  typeof window === 'undefined'
    ? { width: 1024, height: 768 }
    : { width: window.innerWidth, height: window.innerHeight }

const clampTo = ({ x, y }: Position, box: Size, viewport: Size, margin: number): Position => ({
  x: clamp(x, margin, Math.max(margin, viewport.width - box.width - margin)),
  y: clamp(y, margin, Math.max(margin, viewport.height - box.height - margin)),
})

export const clampMascotPosition = (position: Position, viewport: Size, size: number): Position =>
  clampTo(position, { width: size, height: size }, viewport, mascotMargin)

/** The lower corner opposite the sidebar. */
export function defaultMascotPosition(size: number): Position {
  const viewport = viewportSize()
  const corner = {
    x: inlineSign() > 0 ? viewport.width - size - cornerOffset : cornerOffset,
    y: viewport.height - size - cornerOffset,
  }
  return clampMascotPosition(corner, viewport, size)
}

/** Keeps the mascot's position relative to the window size. */
export function rescaleMascotPosition(position: Position, before: Size, after: Size, size: number): Position {
  const rescale = (coordinate: number, extentBefore: number, extentAfter: number) => {
    const [freeBefore, freeAfter] = [extentBefore, extentAfter].map((extent) =>
      Math.max(0, extent - size - 2 * mascotMargin),
    ) as [number, number]
    const fraction = freeBefore === 0 ? 0.5 : clamp((coordinate - mascotMargin) / freeBefore, 0, 1)
    return mascotMargin + fraction * freeAfter
  }
  const rescaled = {
    x: rescale(position.x, before.width, after.width),
    y: rescale(position.y, before.height, after.height),
  }
  return clampMascotPosition(rescaled, after, size)
}

export const panelSize = ({ width, height }: Size): Size => ({
  width: Math.min(336, Math.max(0, width - 2 * panelMargin)),
  height: Math.min(520, height - 2 * panelMargin),
})

export const clampPanelPosition = (position: Position, panel: Size): Position =>
  clampTo(position, panel, viewportSize(), panelMargin)

/** Whether two boxes are closer to each other than `gap`. */
export const rectsOverlap = (a: Edges, b: Edges, gap: number): boolean =>
  a.right + gap > b.left && a.left < b.right + gap && a.bottom + gap > b.top && a.top < b.bottom + gap

export const mascotBox = ({ x, y }: Position, size: number): Edges => ({
  left: x,
  top: y,
  right: x + size,
  bottom: y + size,
})

/** The nearest free position beside the obstacle, or simply the nearest if none is free. */
export function avoidancePosition(
  position: Position,
  obstacle: Edges,
  viewport: Size,
  size: number,
): Position {
  const places = [
    { x: obstacle.left - size - avoidanceGap, y: position.y },
    { x: position.x, y: obstacle.top - size - avoidanceGap },
    { x: obstacle.right + avoidanceGap, y: position.y },
    { x: position.x, y: obstacle.bottom + avoidanceGap },
  ].map((place) => clampMascotPosition(place, viewport, size))
  const free = places.filter((place) => !rectsOverlap(mascotBox(place, size), obstacle, avoidanceGap))
  const distance = ({ x, y }: Position) => Math.hypot(x - position.x, y - position.y)
  return (free.length > 0 ? free : places).reduce((nearest, place) =>
    distance(place) < distance(nearest) ? place : nearest,
  )
}
