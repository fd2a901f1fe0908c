import type { Locator, Page } from '@playwright/test'
import { expect } from '../accounts/journey.ts'
import { openApp, test } from './hostileApps.ts'

interface Point {
  x: number
  y: number
}

const placeOf = async (element: Locator): Promise<Point> => {
  const { x = 0, y = 0 } = (await element.boundingBox()) ?? {}
  return { x: Math.round(x), y: Math.round(y) }
}

/** Moves to a point until the view has told of the handle below it, presses there, and pulls. */
async function pull(page: Page, from: Point, by: Point) {
  await expect(async () => {
    await page.mouse.move(from.x + 1, from.y)
    await page.mouse.move(from.x, from.y)
    await expect(page.locator('.view-handle')).toBeVisible({ timeout: 1000 })
  }).toPass()
  await page.mouse.down()
  await page.mouse.move(from.x + by.x, from.y + by.y, { steps: 5 })
  await page.mouse.up()
}

test('a window without a title bar follows the handle that its view has drawn', async ({
  page,
  visitor,
  apps,
}) => {
  const html = `<html><body style="margin: 0"><header data-quenzo-drag-handle style="height: 50px"><b>Timer</b></header>
    <button>Start</button><script>document.querySelector('button').onclick = ({ target }) => { target.textContent += '!' }</script></body></html>`
  await apps.installToolbarView('timer', html, 'Timer')
  await page.goto('/')
  const timer = await openApp(page, visitor, 'Timer')
  const start = await placeOf(timer)
  await pull(page, { x: start.x + 20, y: start.y + 20 }, { x: -200, y: -50 })
  await expect.poll(() => placeOf(timer)).toEqual({ x: start.x - 200, y: start.y - 50 })
  await timer.locator('iframe').contentFrame().getByRole('button').click()
  await expect(timer.locator('iframe').contentFrame().getByRole('button')).toHaveText('Start!')
})

test('a view that calls everything its handle moves only while somebody pulls it, and covers no composer or header', async ({
  page,
  visitor,
  apps,
}) => {
  const greedy = `<html><body><div style="height: 200px"></div><script>
    quenzoCustomUi.hostWidgets.mount('capture-editor', document.querySelector('div'))
    const head = { source: 'quenzo-custom-ui', version: 1, viewId: 'beans' }
    const send = (message) => parent.postMessage({ ...head, ...message }, '*')
    setInterval(() => {
      send({ action: 'drag-handle', rect: { x: -2000, y: -2000, width: 4096, height: 4096 } })
      for (const phase of ['start', 'move', 'end']) send({ action: 'drag', phase, x: phase === 'start' ? 0 : -400, y: 0 })
    }, 100)
  </script></body></html>`
  await apps.installToolbarView('greedy', greedy, 'Greedy')
  await page.goto('/')
  const view = await openApp(page, visitor, 'Greedy')
  const composer = view.locator('.host-widget').getByRole('textbox').first()
  await composer.click()
  await page.keyboard.type('Pinto')
  await expect(composer).toHaveText('Pinto')

  const start = await placeOf(view)
  const low = { x: start.x + 50, y: start.y + 300 }
  await page.mouse.click(low.x, low.y)
  await page.getByRole('textbox').first().click()
  expect(await placeOf(view)).toEqual(start)
  await pull(page, low, { x: -100, y: -700 })
  await expect.poll(async () => (await placeOf(view)).x).toBe(start.x - 100)
  await visitor.button('plugin').click({ trial: true })
})
