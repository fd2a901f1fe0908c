import sharp from 'sharp'
import { drawFigure, type Figure, type Place, picture } from './figure.ts'
import { floor, middle } from './shapes.ts'

// The young are smaller, and even the oldest leave some air above for a jump.
const smallest = { width: 350, height: 318 }
const largest = { width: 456, height: 420 }
const ground = 494
const airborne = 474

/** Gives a form the size of its age, in the middle of the picture. */
export async function placeFor(figure: Figure, form: number, forms: number): Promise<Place> {
  const { left, bottom, width, height } = await measure(figure)
  const age = 1 - (forms - form) * 0.3
  const room = (from: number, to: number) => from + (to - from) * age
  const size = Math.min(
    room(smallest.width, largest.width) / width,
    room(smallest.height, largest.height) / height,
  )
  const floats = figure.afloat ? airborne : ground
  return {
    size,
    air: Math.min(84, floats - height * size - 36),
    x: middle - (left + width / 2 - middle) * size,
    y: floats - (bottom - floor) * size,
  }
}

async function measure(figure: Figure) {
  // Ears and wings may reach out of the square in which a form was drawn.
  const margin = 256
  const drawing = drawFigure(figure, { x: middle + margin, y: floor + margin, size: 1, air: 0 })
  const { info } = await sharp(Buffer.from(picture(drawing, 1024)))
    .trim({ background: '#00000000', threshold: 40 })
    .toBuffer({ resolveWithObject: true })
  const left = -(info.trimOffsetLeft ?? 0) - margin
  const top = -(info.trimOffsetTop ?? 0) - margin
  return { left, bottom: top + info.height, width: info.width, height: info.height }
}
