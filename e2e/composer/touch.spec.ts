import type { Locator, Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { Writer } from './Writer.ts'

interface Point {
  x: number
  y: number
}

/** Drags a finger from one point to another. */
async function drag(page: Page, from: Point, to: Point) {
  const client = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: Point[]) =>
    client.send('Input.dispatchTouchEvent', { type, touchPoints })
  const between = (part: number) => ({
    x: from.x + (to.x - from.x) * part,
    y: from.y + (to.y - from.y) * part,
  })
  await touch('touchStart', [from])
  for (const part of [0.2, 0.5, 0.8, 1]) await touch('touchMove', [between(part)])
  await touch('touchEnd', [])
}

test('a finger moves blocks and table rows, and widens columns', { tag: '@phone-only' }, async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await page.goto('/')
  const writer = new Writer(visitor)
  const { text } = writer
  await writer.write('Beans', '/table')
  await page.keyboard.press('Enter')
  for (const words of ['north', 'south', 'one', 'two']) {
    await page.keyboard.type(words)
    await page.keyboard.press('Tab')
  }
  const centre = async (selector: string): Promise<Point> => {
    const box = await page.locator(selector).boundingBox()
    if (!box) throw new Error(`No ${selector}`)
    return { x: box.x + box.width / 2, y: box.y + box.height / 2 }
  }
  const top = async (words: string): Promise<Point> => {
    const box = await text.getByText(words).boundingBox()
    return { x: (box?.x ?? 0) + 20, y: box?.y ?? 0 }
  }
  await text.getByText('one').tap()
  const edge = await centre('.table-resizer')
  await drag(page, edge, { ...edge, x: edge.x + 40 })
  await expect(text.locator('th').first()).toHaveCSS('width', '160px')

  await text.getByText('one').tap()
  await drag(page, await centre('.block-handle[data-kind="row"]'), await top('north'))
  await expect(text.locator('th').first()).toHaveText('one')

  await text.getByText('one').tap()
  await drag(page, await centre('.block-handle[data-kind="block"]'), await top('Beans'))
  await expect(text).toHaveText(/one.*Beans/)
})

test('the form of a link stays in sight on a turned phone, until its writer taps the text beside it', {
  tag: '@phone-only',
}, async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.write('First', 'second')
  await page.keyboard.press('ArrowUp')
  await page.keyboard.press('Home')
  await page.keyboard.press('Shift+End')
  await page.keyboard.press('ControlOrMeta+k')
  const address = page.getByPlaceholder(visitor.text('paste-link'))
  await expect(address).toBeFocused()
  await page.setViewportSize({ width: 844, height: 390 })
  await expect(address).toBeInViewport({ ratio: 1 })
  await page.setViewportSize({ width: 390, height: 844 })
  await writer.text.getByText('second').tap()
  await expect(writer.text).toBeFocused()
  await expect(address).toBeHidden()
  await page.keyboard.type('!')
  await expect(writer.text).toContainText('!')
})

test('a formula that a finger opens is corrected at its end, below the whole of it', {
  tag: '@phone-only',
}, async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.write('Half is /inline eq')
  await page.keyboard.press('Enter')
  await page.keyboard.type(String.raw`\frac{1}{2}`)
  await page.keyboard.press('Enter')
  await page.keyboard.type(' of it')

  const formula = writer.text.locator('.equation')
  await formula.tap()
  const form = page.getByRole('textbox', { name: 'TeX' })
  await page.keyboard.type('x')
  await expect(form).toHaveValue(String.raw`\frac{1}{2}x`)
  const bottomOf = async (part: Locator) => {
    const box = await part.boundingBox()
    return (box?.y ?? 0) + (box?.height ?? 0)
  }
  const top = (await page.locator('.equation-form').boundingBox())?.y
  expect(top).toBeGreaterThan(await bottomOf(formula.locator('.mfrac')))
})
