import { expect } from '../fixtures.ts'
import type { Writer } from './Writer.ts'

/** Puts a drawing into a new note, and draws a rectangle. */
export async function beginDrawing(writer: Writer) {
  const { page } = writer
  await writer.write('/excalidraw')
  await page.keyboard.press('Enter')
  await page.keyboard.press('Enter')
  await expect(page.locator('canvas.interactive')).toBeVisible()
  await page.keyboard.press('r')
  await page.mouse.move(520, 400)
  await page.mouse.down()
  await page.mouse.move(580, 460, { steps: 4 })
  await page.mouse.up()
}
