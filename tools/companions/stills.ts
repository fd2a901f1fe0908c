/*
 * Renders each figure as a palette PNG 640 pixels wide, one after another, in the order of the
 * list.
 */
import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'
import { drawFigure, type Figure, picture } from './figure/figure.ts'
import { placeFor } from './figure/placeFor.ts'

/** The picture of each form, as large as the widest screen shows it. */
export async function drawStills(folder: string, forms: Figure[]): Promise<void> {
  mkdirSync(folder, { recursive: true })
  for (const [index, figure] of forms.entries()) {
    // Forms count from 1: the first of three becomes 1.png, and placeFor gets 1 and 3.
    const form = index + 1
    const drawing = picture(drawFigure(figure, await placeFor(figure, form, forms.length)))
    await sharp(Buffer.from(drawing), { density: 144 })
      .resize(640)
      .png({ palette: true, quality: 90, effort: 10 })
      .toFile(join(folder, `${form}.png`))
  }
}
