/*
 * Renders an idle film for each form and a change film for each pair of neighbours, so three forms
 * give three and two. Both kinds go through one helper that samples a drawing function over time
 * and wraps each result as a picture.
 */
import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { encode, framesPerSecond } from './encode.ts'
import { drawFigure, type Figure, picture } from './figure/figure.ts'
import { placeFor } from './figure/placeFor.ts'
import { evolution, evolutionSeconds } from './movement/evolution.ts'
import { loop } from './movement/loop.ts'
import { poseAt } from './movement/poseAt.ts'

const size = 512

/** What the celebration shows large: the loop of each form, and the change from each form to the next. */
export async function drawFilms(folder: string, forms: Figure[]): Promise<void> {
  mkdirSync(folder, { recursive: true })
  // All places are needed before the first film, because a change also draws the following form.
  const stages = await Promise.all(
    forms.map(async (figure, index) => ({ figure, place: await placeFor(figure, index + 1, forms.length) })),
  )
  for (const [index, stage] of stages.entries()) {
    const { figure, place } = stage
    const frames = film(loop.seconds, (time) => drawFigure(figure, place, poseAt(loop, time, figure.afloat)))
    await encode({ file: join(folder, `idle-${index + 1}.webm`), size, frames, colour: figure.colour })

    const next = stages[index + 1]
    // The last form has nothing to change into.
    if (!next) continue
    const change = film(evolutionSeconds, (time) => evolution(stage, next, time))
    await encode({
      file: join(folder, `evolve-${index + 1}.webm`),
      size,
      frames: change,
      colour: figure.colour,
    })
  }
}

/**
 * The drawing function gets a share of the film, not seconds: 3.6 seconds make 72 frames, from 0
 * to 71/72.
 */
function film(seconds: number, draw: (time: number) => string): string[] {
  const count = Math.round(seconds * framesPerSecond)
  return Array.from({ length: count }, (_, frame) => picture(draw(frame / count)))
}
