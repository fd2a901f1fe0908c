/** The upper left corner, in pixels of the window. */
export interface Place {
  x: number
  y: number
}

interface Size {
  width: number
  height: number
}

export const buttonSize = 50
/** Between the button and the edges of the window. */
export const margin = 16

/** Where the button stands until somebody moves it, from the lower right corner of the window. */
const firstGap = { x: 40, y: 110 }

const clamp = (value: number, window: number) =>
  Math.max(margin, Math.min(value, window - buttonSize - margin))

/** The nearest place that is whole in the window, and not at its very edge. */
export const insideWindow = ({ x, y }: Place, { width, height }: Size): Place => ({
  x: clamp(x, width),
  y: clamp(y, height),
})

const isPlace = (value: unknown): value is Place =>
  typeof value === 'object' &&
  value !== null &&
  'x' in value &&
  'y' in value &&
  Number.isFinite(value.x) &&
  Number.isFinite(value.y)

/** Where the button goes. People's devices differ: the place is stored in parts of the window. */
export const placeFromStored = (stored: unknown, { width, height }: Size): Place =>
  isPlace(stored)
    ? insideWindow({ x: stored.x * width, y: stored.y * height }, { width, height })
    : { x: width - buttonSize - firstGap.x, y: height - buttonSize - firstGap.y }

export const toStored = ({ x, y }: Place, { width, height }: Size): Place => ({ x: x / width, y: y / height })
