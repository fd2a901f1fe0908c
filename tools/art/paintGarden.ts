// Paints public/random-walk/garden.jpg: draws the garden in plain shapes, then goes over it with finer and finer
// brushes. Run it after a change of the drawing; its result is committed.
import { mkdirSync } from 'node:fs'
import { chromium } from '@playwright/test'
import sharp from 'sharp'
import { chromiumLaunch } from '../chromium.ts'
import { strokesOf } from './garden/brush.ts'
import { gardenDrawing, height, width } from './garden/drawing.ts'

/**
 * The order matters: the layers are joined in this order and later SVG elements cover earlier
 * ones, so the broadest strokes must come first.
 */
const brushes = [
  { radius: 22, maxLength: 9, minDetail: 0 },
  { radius: 11, maxLength: 9, minDetail: 5 },
  { radius: 5.5, maxLength: 8, minDetail: 9 },
  { radius: 2.6, maxLength: 6, minDetail: 20 },
]

const browser = await chromium.launch(chromiumLaunch())
const page = await browser.newPage({ viewport: { width, height } })

async function draw(svg: string): Promise<Buffer> {
  await page.setContent(`<style>body{margin:0}svg{display:block}</style>${svg}`)
  return page.screenshot()
}

const drawing = await draw(gardenDrawing())
const layers: string[] = []
for (const [index, brush] of brushes.entries()) {
  // Each brush reads the plain drawing again, not the strokes before it, blurred to suit its
  // width: radius 22 gives a blur of 9.9, radius 2.6 one of 1.17. Dropping alpha leaves three
  // bytes a pixel in the raw data.
  const { data, info } = await sharp(drawing)
    .removeAlpha()
    .blur(Math.max(0.5, brush.radius * 0.45))
    .raw()
    .toBuffer({ resolveWithObject: true })
  layers.push(strokesOf({ data, width: info.width, height: info.height }, brush, index + 1))
}
/**
 * The page is used again here, which is fine because the first drawing is already held as a
 * buffer.
 */
const painting = await draw(
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${layers.join('')}</svg>`,
)
mkdirSync('public/random-walk', { recursive: true })
await sharp(painting).jpeg({ quality: 74, mozjpeg: true }).toFile('public/random-walk/garden.jpg')
await browser.close()
