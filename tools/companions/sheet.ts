// Shows all forms at the three sizes at which people meet them, on light and on dark:
// `npx node tools/companions/sheet.ts /tmp/sheet.png [SPECIES ...]`.
import sharp, { type OverlayOptions } from 'sharp'
import { drawFigure, picture } from './figure/figure.ts'
import { placeFor } from './figure/placeFor.ts'
import { species } from './species/all.ts'

/**
 * Pixel size to left offset within a column: 440 + 104 + 36 fill the 580 exactly, so a new size
 * needs a wider column.
 */
const sizes = { 440: 0, 104: 440, 36: 544 }
const column = 580
/**
 * Room for four forms on light; the dark half starts here, and a fifth form would run into it.
 */
const width = 4 * column
const [file = 'sheet.png', ...names] = process.argv.slice(2)
const rows = names.length ? names : Object.keys(species)
const height = rows.length * 440

const pictures: OverlayOptions[] = []
for (const [row, name] of rows.entries()) {
  // An unknown name leaves its row blank.
  const forms = species[name] ?? []
  for (const [index, figure] of forms.entries()) {
    const place = await placeFor(figure, index + 1, forms.length)
    const drawing = Buffer.from(picture(drawFigure(figure, place)))
    for (const [size, left] of Object.entries(sizes)) {
      const input = await sharp(drawing, { density: 144 }).resize(Number(size)).png().toBuffer()
      // Lines up the lower edges: in the first row the 36 px picture starts at 404.
      const top = (row + 1) * 440 - Number(size)
      pictures.push({ input, top, left: index * column + left })
      pictures.push({ input, top, left: index * column + left + width })
    }
  }
}

const ground = (across: number, background: string) =>
  sharp({ create: { width: across, height, channels: 3, background } }).png()
/**
 * Composited ahead of the pictures, since later layers cover earlier ones.
 */
const dark = await ground(width, '#17161c').toBuffer()
await sharp(await ground(2 * width, '#ffffff').toBuffer())
  .composite([{ input: dark, left: width, top: 0 }, ...pictures])
  .png()
  .toFile(file)
