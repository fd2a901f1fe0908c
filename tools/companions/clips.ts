/*
 * Renders each variant of each movement for each form into a webm of its own, 256 pixels square. A
 * form is measured once, outside the movement loops, so size and ground line stay the same when
 * one of its clips follows another. Frames are complete SVG texts, and each clip is encoded before
 * the next is drawn.
 */
import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { encode, framesPerSecond } from './encode.ts'
import { drawFigure, type Figure, picture } from './figure/figure.ts'
import { placeFor } from './figure/placeFor.ts'
import { movements } from './movement/all.ts'
import { poseAt } from './movement/poseAt.ts'

/** The short clips of each form, of which the client plays one after another. */
export async function drawClips(folder: string, forms: Figure[]): Promise<void> {
  mkdirSync(folder, { recursive: true })
  for (const [index, figure] of forms.entries()) {
    const place = await placeFor(figure, index + 1, forms.length)
    for (const [kind, variants] of Object.entries(movements))
      for (const [variant, movement] of Object.entries(variants)) {
        const count = Math.round(movement.seconds * framesPerSecond)
        const frames = Array.from({ length: count }, (_, frame) => {
          // Time starts at 0 and stops short of 1, so a loop doesn't hold its first pose twice: 2
          // seconds make 40 frames, the last at 0.975.
          const time = frame / count
          const creature = drawFigure(figure, place, poseAt(movement, time, figure.afloat))
          return picture(creature + (movement.signs?.(time) ?? ''))
        })
        const file = join(folder, `${kind}-${index + 1}-${variant}.webm`)
        await encode({ file, size: 256, frames, colour: figure.colour })
      }
  }
}
