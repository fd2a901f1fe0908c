// Draws the pictures of our own Apps in public/marketplace from the drawings in apps/. Run it after a change of one;
// its results are committed. A mark is the drawing alone, for small sizes; a cover sets it on a ground of its own.
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { chromium } from '@playwright/test'
import { chromiumLaunch } from '../chromium.ts'

/**
 * Each entry yields two files: cover gets .png added in the loop, while mark carries its own
 * ending, which decides whether the drawing is copied or rendered.
 */
const pictures = [
  {
    drawing: 'api-playground',
    cover: 'api-playground',
    mark: 'api-playground-cutout.png',
    ground: '#bfe6dc',
  },
  { drawing: 'memory-cards', cover: 'memory-cards-v4', mark: 'memory-cards-mark.svg', ground: '#fbdce6' },
  { drawing: 'vault', cover: 'vault-v4', mark: 'vault-mark.svg', ground: '#cfdcf8' },
  { drawing: 'habit-tracker', cover: 'habit-tracker-v4', mark: 'habit-tracker-mark.svg', ground: '#d6efcf' },
  { drawing: 'kanban', cover: 'kanban-v4', mark: 'kanban-mark.svg', ground: '#fdf0cf' },
  { drawing: 'mind-map', cover: 'mind-map-v4', mark: 'mind-map-mark.svg', ground: '#ebdcf6' },
  { drawing: 'pomodoro', cover: 'pomodoro-v5', mark: 'pomodoro-cutout.png', ground: '#ffd9c9' },
  { drawing: 'radio', cover: 'radio-v5', mark: 'radio-cutout.png', ground: '#ffe9a8' },
]

const folder = 'public/marketplace'
const browser = await chromium.launch(chromiumLaunch())
const page = await browser.newPage()

/**
 * All calls share one page, so each must be awaited before the next replaces its content. The svg
 * is stretched to the viewport, which makes size the side of the PNG in pixels.
 */
async function draw(body: string, size: number): Promise<Buffer> {
  await page.setViewportSize({ width: size, height: size })
  await page.setContent(`<style>body{margin:0}svg{display:block;width:100vw;height:100vh}</style>${body}`)
  // Without omitBackground the page would be white wherever a mark leaves it bare.
  return page.screenshot({ omitBackground: true })
}

/**
 * The inner svg scales the 64 units of a drawing to 39, centred at x 32 (12.5 + 19.5). Its lower
 * edge, y 49.5, falls within the shadow, which spans 48.7 to 52.3.
 */
const onGround = (drawing: string, ground: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64">
    <rect width="64" height="64" fill="${ground}" />
    <circle cx="32" cy="31" r="25" fill="#fff" opacity="0.5" />
    <ellipse cx="32" cy="50.5" rx="14" ry="1.8" fill="#4a3900" opacity="0.16" />
    <svg x="12.5" y="10.5" width="39" height="39" viewBox="0 0 64 64">${drawing}</svg>
  </svg>`

mkdirSync(folder, { recursive: true })
for (const { drawing, cover, mark, ground } of pictures) {
  const svg = readFileSync(join(import.meta.dirname, 'apps', `${drawing}.svg`), 'utf8')
  // An svg mark is copied as text and stays scalable; a png mark is rendered at 128 pixels.
  writeFileSync(join(folder, `quenzo-${mark}`), mark.endsWith('.svg') ? svg : await draw(svg, 128))
  writeFileSync(join(folder, `quenzo-${cover}.png`), await draw(onGround(svg, ground), 256))
}
await browser.close()
