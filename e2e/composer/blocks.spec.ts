import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { Writer } from './Writer.ts'

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/')
})

/** What is typed after "/", and then into the new element. */
const entries = [
  ['heading 1', 'First'],
  ['heading 2', 'Second'],
  ['heading 3', 'Third'],
  ['text', 'Plain'],
  ['bulleted', 'dot'],
  ['numbered', 'count'],
  ['to-do', 'task'],
  ['toggle', 'folds'],
  ['code', 'const a'],
  ['table', 'cell'],
  ['blockquote', 'said'],
  ['callout', 'look'],
  ['table of', ''],
  ['3 columns', 'left'],
] as const

async function insert({ keyboard }: Page, entry: string, text = '') {
  await keyboard.type(`/${entry}`)
  await keyboard.press('Enter')
  await keyboard.type(text)
}

test('a note is made of every kind of block by keyboard, and opens as it was left', async ({
  page,
  visitor,
}) => {
  const { keyboard } = page
  const writer = new Writer(visitor)
  await writer.write('Everything')
  for (const [entry, text] of entries) {
    await keyboard.press('ControlOrMeta+End')
    if (await isInText(page)) await keyboard.press('Enter')
    if (await isInText(page)) await keyboard.press('Enter')
    await insert(page, entry, text)
  }
  await keyboard.press('ControlOrMeta+End')
  await insert(page, 'equation', 'x^2')
  await keyboard.press('Enter')
  await keyboard.type('On ')
  await insert(page, 'date')
  await insert(page, 'inline eq', 'y')
  await keyboard.press('Enter')
  await keyboard.type(' ')
  await insert(page, 'footnote', 'why')
  await writer.send()

  const card = writer.card('Everything')
  await expect(card).toBeVisible()
  await page.reload()
  await writer.choose(card, visitor.text('edit'))
  const { text } = writer
  for (const words of ['First', 'Second', 'Third'])
    await expect(text.getByRole('heading', { name: words })).toBeVisible()
  await expect(text.getByRole('listitem')).toHaveText(['dot', 'count', 'task'])
  for (const [selector, words] of [
    ['.toggle', 'folds'],
    ['.code-block', 'const a'],
    ['th', 'cell'],
    ['blockquote', 'said'],
    ['.callout', 'look'],
    ['.note-contents', 'Third'],
    ['[data-column]', 'left'],
    ['.equation-block .katex', 'x'],
    ['span .katex', 'y'],
    ['time', ''],
    ['.footnote-definition', 'why'],
  ] as const) {
    await expect(text.locator(selector).filter({ hasText: words }).first()).toBeVisible()
  }
})

/** Whether the caret's line has text, so that the next block needs a new one. */
const isInText = (page: Page) =>
  page.evaluate(() => {
    const node = window.getSelection()?.anchorNode
    const element = node instanceof Element ? node : node?.parentElement
    const block = element?.closest('[data-block-id]')
    return block?.matches('p:not(.quenzo-editor-list)') === false || /\w/.test(block?.textContent ?? '')
  })

test('blocks are dragged, turned and aligned, and a table is merged and widened, for good', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  const { keyboard, mouse } = page
  await writer.write('Beans', 'Peas', 'Corn')
  await keyboard.press('Enter')
  await insert(page, 'table', 'north')
  await keyboard.press('Tab')
  await keyboard.type('south')

  const { text } = writer
  await text.getByText('Corn').hover()
  await page
    .getByRole('button', { name: visitor.text('drag-to-move'), exact: true })
    .first()
    .hover()
  await mouse.down()
  const first = await text.getByText('Beans').boundingBox()
  await mouse.move((first?.x ?? 0) + 60, (first?.y ?? 0) + 12, { steps: 5 })
  await mouse.move((first?.x ?? 0) + 60, (first?.y ?? 0) + 2, { steps: 3 })
  await mouse.up()
  await expect(text.locator('> * p, > p').first()).toHaveText('Corn')

  await text.getByText('Peas').click({ button: 'right' })
  await page.getByRole('menuitem', { name: visitor.text('turn-into') }).click()
  await page.getByRole('menuitem', { name: visitor.text('heading-2') }).click()
  await expect(text.getByRole('heading', { name: 'Peas' })).toBeVisible()
  await text.getByText('Peas').click({ button: 'right' })
  await page.getByRole('menuitem', { name: visitor.text('align'), exact: true }).click()
  await page.getByRole('menuitem', { name: visitor.text('align-center') }).click()

  const cell = text.locator('th').first()
  const box = await cell.boundingBox()
  const edge = { x: (box?.x ?? 0) + (box?.width ?? 0), y: (box?.y ?? 0) + 10 }
  await mouse.move(edge.x - 2, edge.y)
  await mouse.move(edge.x - 1, edge.y)
  await mouse.down()
  await mouse.move(edge.x + 40, edge.y, { steps: 4 })
  await mouse.up()
  expect(Math.round((await cell.boundingBox())?.width ?? 0)).toBeGreaterThan(150)

  await text.getByText('north').click()
  await keyboard.press('Home')
  await text.getByText('south').click({ modifiers: ['Shift'] })
  await page.getByRole('button', { name: visitor.text('merge-cells') }).click()
  await expect(text.locator('th')).toHaveCount(1)
  await writer.send()
  const card = writer.card('Corn')
  await expect(card.getByRole('heading', { name: 'Peas' })).toHaveCSS('text-align', 'center')
  await expect(card.locator('th')).toHaveCount(1)
  await page.reload()
  await writer.choose(card, visitor.text('edit'))
  await expect(text.getByRole('heading', { name: 'Peas' })).toHaveCSS('text-align', 'center')
  await expect(text.locator('th')).toHaveCount(1)
  expect((await text.locator('td').first().boundingBox())?.width).toBeGreaterThan(150)
})

test('a caret shows where dragged text would land, until it is dropped', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.write('Beans', 'Peas', 'Corn', 'Kale', 'Leek soup')
  await writer.text.getByText('Beans').dblclick()
  await page.mouse.down()
  // Behind "Leek", below the toolbar of the selected text.
  const soup = await writer.text.getByText('Leek soup').boundingBox()
  const { x = 0, y = 0 } = soup ?? {}
  await page.mouse.move(x + 10, y + 8, { steps: 4 })
  await page.mouse.move(x + 32, y + 8, { steps: 4 })
  const caret = page.locator('.drop-caret:visible')
  await expect(caret).toHaveCount(1)
  const place = await caret.boundingBox()
  expect(Math.abs((place?.x ?? 0) - x - 32)).toBeLessThan(6)
  expect(Math.abs((place?.y ?? 0) - y)).toBeLessThan(6)
  await page.mouse.up()
  await expect(caret).toHaveCount(0)
  await expect(writer.text).toContainText(/Leek ?Beans ?soup/)
})
