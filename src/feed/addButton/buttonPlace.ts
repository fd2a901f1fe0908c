import { inlineSign } from '../../platform/inlinePosition.ts'

/** The top left corner of the button, in pixels of the window. */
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

/** The default distance from the bottom corner where lines end. */
const defaultGap = { x: 40, y: 110 }

const clamp = (value: number, window: number) =>
  Math.max(margin, Math.min(value, window - buttonSize - margin))

/** The nearest position that is fully visible and keeps the margin. */
export const insideWindow = ({ x, y }: Place, { width, height }: Size): Place => ({
  x: clamp(x, width),
  y: clamp(y, height),
})

export const windowSize = (): Size => ({ width: window.innerWidth, height: window.innerHeight })

const isPlace = (value: unknown): value is Place =>
  typeof value === 'object' &&
  value !== null &&
  'x' in value &&
  'y' in value &&
  Number.isFinite(value.x) &&
  Number.isFinite(value.y)

/** Positions are stored as fractions of the window size, since they are synchronised between devices. */
export const placeFromStored = (stored: unknown, { width, height }: Size): Place =>
  isPlace(stored)
    ? insideWindow({ x: stored.x * width, y: stored.y * height }, { width, height })
    : {
        x: inlineSign() > 0 ? width - buttonSize - defaultGap.x : defaultGap.x,
        y: height - buttonSize - defaultGap.y,
      }

export const toStored = ({ x, y }: Place, { width, height }: Size): Place => ({ x: x / width, y: y / height })
