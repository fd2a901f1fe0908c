import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { picture } from '../composer/picture.ts'
import { Writer } from '../composer/Writer.ts'
import { askElsewhere, callElsewhere, writeElsewhere } from '../notes/writing.ts'
import { textFile, uploadElsewhere } from '../resources/uploading.ts'
import { choose, holdBack } from './reading.ts'

/** The notes as the service has them. */
async function textsElsewhere(page: Page): Promise<string[]> {
  const { items } = await askElsewhere(page, 'note.list', { sortBy: 'createdAt' })
  return items.map(({ content }: { content: string }) => content)
}

test.beforeEach(({ visitor, account }) => visitor.register(account))

test('tasks are ticked in two cards at once, each by itself', async ({ page }) => {
  await writeElsewhere(page, '- [ ] buy\n- [ ] buy milk\n- [ ] *buy* bread')
  await writeElsewhere(page, '- [ ] call Ben')
  await page.goto('/')
  const boxes = page.getByRole('checkbox')
  await expect(boxes).toHaveCount(4)
  const firstSave = await holdBack(page, /note\.update/)
  await boxes.first().click()
  await firstSave.asked
  for (const place of [1, 3]) await boxes.nth(place).click()
  for (const place of [0, 1, 3]) await expect(boxes.nth(place)).toBeChecked()
  firstSave.release()
  await expect
    .poll(() => textsElsewhere(page))
    .toEqual(['- [x] call Ben', '- [x] buy\n- [ ] buy milk\n- [x] *buy* bread'])
})

test('a tick does not blink when the service has it', async ({ page }) => {
  await writeElsewhere(page, '- [ ] call Ben')
  await page.goto('/')
  const states = await page.getByRole('checkbox').evaluateHandle((box: HTMLInputElement) => {
    const seen = [box.checked]
    const look = () => seen.at(-1) === box.checked || seen.push(box.checked)
    new MutationObserver(look).observe(document.body, { attributes: true, childList: true, subtree: true })
    return seen
  })
  const reloaded = page.waitForResponse(/note\.list/)
  await page.getByRole('checkbox').click()
  await reloaded
  await expect.poll(() => textsElsewhere(page)).toEqual(['- [x] call Ben'])
  expect(await states.jsonValue()).toEqual([false, true])
})

test('a copied note brings the photo and the recording below its text into another one', async ({
  page,
  visitor,
}) => {
  const photo = await uploadElsewhere(page, picture('wound.png'))
  const recording = await uploadElsewhere(page, { ...textFile('blood pressure.mp3'), mimeType: 'audio/mpeg' })
  await callElsewhere(page, 'note.create', { content: 'Room 8', attachmentIds: [photo, recording] })
  await page.goto('/')
  await page.getByRole('article').hover()
  await visitor.button('copy').click()
  const writer = new Writer(visitor)
  await writer.begin()
  await page.keyboard.press('ControlOrMeta+v')
  await expect(writer.text).toContainText('Room 8')
  await expect(writer.text.locator('img[alt="wound.png"]')).toBeVisible()
  await expect(writer.text.locator('audio')).toHaveCount(1)
  await expect(writer.text).not.toContainText('/api/file/')
})

test('a title that is cut shows whole under the pointer, and leads to its article', async ({ page }) => {
  const title = 'On writing things down before they are gone again, '.repeat(3).trim()
  await callElsewhere(page, 'note.create', { title, content: 'It rains. '.repeat(120) })
  await page.goto('/all')
  const heading = page.getByRole('heading', { name: title })
  await expect(async () => {
    await page.mouse.move(0, 0)
    await heading.hover({ timeout: 1000 })
    await expect(page.locator('.tooltip')).toHaveText(title, { timeout: 1000 })
  }).toPass()
  await heading.click()
  await expect(page.getByRole('dialog')).toContainText('It rains.')
})

test('the parts of a card say what they do to a pointer that rests on them', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Sow the beans')
  await page.goto('/')
  const tooltip = page.locator('.tooltip')
  await expect(async () => {
    await page.mouse.move(0, 0)
    await page.getByRole('time').hover()
    await expect(tooltip).toHaveText(visitor.text('edit-time'), { timeout: 2000 })
  }).toPass()
  await page.getByText('Sow the beans').hover()
  await expect(tooltip).toBeHidden()
})

test('a menu can be scrolled, and goes when its card or the window moves', async ({ page, visitor }) => {
  for (let day = 1; day <= 12; day++) await writeElsewhere(page, `Day ${day}\n\n- water the beans`)
  await page.goto('/')
  const menu = page.getByRole('menu')
  const card = page.getByRole('article').first()
  await card.click({ button: 'right' })
  await menu.dispatchEvent('scroll')
  await page.waitForTimeout(600)
  await expect(menu).toBeVisible()
  await page.mouse.move(1000, 600)
  await page.mouse.wheel(0, 60)
  await expect(menu).toBeHidden()

  // By keyboard, the list is still on its way to the button.
  const more = page
    .getByRole('article')
    .last()
    .getByRole('button', { name: visitor.text('more'), exact: true })
  await more.press('Enter')
  await expect(menu).toBeVisible()
  await page.waitForTimeout(600)
  await expect(menu).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(menu).toBeHidden()
  await expect(more).toBeFocused()
  await card.scrollIntoViewIfNeeded()

  await card.click({ button: 'right' })
  await expect(menu).toBeVisible()
  await page.setViewportSize({ width: 1000, height: 700 })
  await expect(menu).toBeHidden()
})

test('the menu of a card never covers its button, and a double click leaves it open', {
  tag: '@phone',
}, async ({ page, visitor }) => {
  for (let day = 1; day <= 8; day++) await writeElsewhere(page, `Day ${day}`)
  const menu = page.getByRole('menu')
  const sizes = [page.viewportSize() ?? { width: 1280, height: 800 }, { width: 640, height: 400 }]
  for (const size of sizes) {
    await page.setViewportSize(size)
    await page.goto('/')
    for (const card of [page.getByRole('article').first(), page.getByRole('article').nth(3)]) {
      const more = card.getByRole('button', { name: visitor.text('more'), exact: true })
      await more.dblclick()
      await expect(menu).toBeVisible()
      // A finger or pointer at the middle of the button meets nothing else.
      const isFree = await more.evaluate((button) => {
        const { left, top, width, height } = button.getBoundingClientRect()
        return button.contains(document.elementFromPoint(left + width / 2, top + height / 2))
      })
      expect(isFree).toBe(true)
      await more.click()
      await expect(menu).toBeHidden()
    }
  }
})

test('below an open menu the list scrolls, and a press only closes the menu', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  for (let day = 1; day <= 15; day++) await writeElsewhere(page, `Day ${day}\n\n- [ ] water the beans`)
  await page.goto('/')
  const menu = page.getByRole('menu')
  const card = page.getByRole('article').first()
  const more = card.getByRole('button', { name: visitor.text('more'), exact: true })
  await more.press('Enter')
  await expect(page.getByRole('menuitem', { name: visitor.text('edit'), exact: true })).toBeFocused()
  await card.getByRole('checkbox').click()
  await expect(menu).toBeHidden()
  await expect(card.getByRole('checkbox')).not.toBeChecked()

  await more.click()
  await expect(menu).toBeVisible()
  await scrollList(page, visitor.isOnPhone)
  await expect(card).not.toBeInViewport({ ratio: 1 })
  if (visitor.isOnPhone) await expect(menu).toBeVisible()
  else await expect(menu).toBeHidden()
})

/** Scrolls by 300 pixels: with the wheel, or with a finger. */
async function scrollList(page: Page, isTouch: boolean) {
  if (!isTouch) {
    await page.mouse.move(400, 600)
    await page.mouse.wheel(0, 300)
    return
  }
  const devtools = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...heights: number[]) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints: heights.map((y) => ({ x: 60, y })) })
  await touch('touchStart', 700)
  for (let y = 650; y >= 400; y -= 50) await touch('touchMove', y)
  await touch('touchEnd')
}

test('a note is pinned, put away and brought back', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Sow the beans')
  await writeElsewhere(page, 'Call Ben')
  await page.goto('/')
  const cards = page.getByRole('article')
  const beans = cards.filter({ hasText: 'beans' })
  await choose(visitor, beans, 'top')
  await expect(cards).toHaveText([/beans/, /Ben/])
  await choose(visitor, beans, 'archive')
  await expect(cards).toHaveText([/Ben/])

  await page.goto('/archived')
  await choose(visitor, beans, 'recovery')
  await expect(beans).toBeHidden()
  await page.goto('/')
  await choose(visitor, beans, 'trash-note')
  await expect(beans).toBeHidden()

  await page.goto('/trash')
  await choose(visitor, beans, 'recovery')
  await expect(beans).toBeHidden()
  await page.goto('/')
  await expect(cards).toHaveText([/beans/, /Ben/])
})

test.describe(() => {
  test.use({ expectedErrors: [/status of 400/] })

  test('a refused change leaves no trace but a message', async ({ page, visitor }) => {
    await writeElsewhere(page, '- [ ] call Ben')
    await page.goto('/')
    const refusal = { message: 'No room', code: -32600, data: { code: 'BAD_REQUEST', httpStatus: 400 } }
    await page.route(/note\.update/, (route) =>
      route.fulfill({ status: 400, json: [{ error: { json: refusal } }] }),
    )
    const card = page.getByRole('article')
    await card.getByRole('checkbox').click()
    await expect(page.getByText('No room')).toBeVisible()
    await expect(card.getByRole('checkbox')).not.toBeChecked()
    await choose(visitor, card, 'top')
    await card.getByRole('button', { name: visitor.text('more'), exact: true }).click()
    await expect(page.getByRole('menuitem', { name: visitor.text('top'), exact: true })).toBeVisible()
  })
})

test.describe(() => {
  test.use({ expectedErrors: [/status of 404/] })

  test('a note that is deleted on its own page is gone from there', async ({ page, visitor }) => {
    const id = await writeElsewhere(page, 'Old news')
    await callElsewhere(page, 'note.trash', { id })
    await page.goto(`/detail?id=${id}`)
    await choose(visitor, page.getByRole('article'), 'delete')
    await visitor.button('delete-note-only').click()
    await expect(page.getByText(visitor.text('note-not-found'))).toBeVisible()
  })
})

test('a long note unfolds, folds, and can be unfolded again', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  const lines = Array.from({ length: 30 }, (_, index) => `Line number ${index + 1}`)
  await writeElsewhere(page, lines.join('\n\n'))
  await page.goto('/')
  const card = page.getByRole('article')
  const height = async () => (await card.boundingBox())?.height
  for (let round = 0; round < 2; round++) {
    await card.getByRole('button', { name: visitor.text('show-more') }).click()
    await expect.poll(height).toBeGreaterThan(700)
    await card.getByRole('button', { name: visitor.text('collapse') }).click()
    await expect.poll(height).toBeLessThan(400)
    await expect(card.getByText('Line number 1', { exact: true })).toBeInViewport()
    await expect(card.getByRole('button', { name: visitor.text('show-more') })).toBeFocused()
  }
  await card.getByRole('button', { name: visitor.text('show-more') }).click()
  await page.keyboard.press('Control+k')
  await page.getByRole('combobox', { name: visitor.text('global-search') }).fill('number 7')
  await page.getByRole('option').click()
  await expect(page).toHaveURL(/\/detail\?id=/)
  await page.goBack()
  await expect(card.getByRole('button', { name: visitor.text('collapse') })).toBeVisible()
})

test('Tab to a link in the hidden part of a note unfolds it, and the link is in sight', async ({
  page,
  visitor,
}) => {
  const lines = Array.from({ length: 30 }, (_, index) => `Line number ${index + 1}`)
  await writeElsewhere(
    page,
    ['[Top](https://example.com)', ...lines, '[End](https://example.com)'].join('\n\n'),
  )
  // The card reaches below the window.
  await page.setViewportSize({ width: 1280, height: 480 })
  await page.goto('/')
  const card = page.getByRole('article')
  await expect(card.getByRole('button', { name: visitor.text('show-more') })).toBeVisible()
  await card.getByRole('link', { name: 'Top' }).focus()
  await page.keyboard.press('Tab')
  await expect(card.getByRole('button', { name: visitor.text('collapse') })).toBeVisible()
  await expect(card.getByRole('link', { name: 'End' })).toBeFocused()
  await expect(card.getByRole('link', { name: 'End' })).toBeInViewport()
  await card.getByRole('button', { name: visitor.text('collapse') }).click()
  await expect(card.getByRole('button', { name: visitor.text('show-more') })).toBeVisible()
})

test('a folded list shows the whole circles of its tasks', async ({ page }) => {
  const tasks = Array.from({ length: 30 }, (_, index) => `- [ ] Task number ${index + 1}`)
  await writeElsewhere(page, tasks.join('\n'))
  await page.goto('/')
  await expect(page.getByRole('checkbox', { name: 'Task number 1', exact: true })).toBeInViewport({
    ratio: 1,
  })
})

test('the pictures of a note stand in a row, also on a phone', { tag: '@phone-only' }, async ({ page }) => {
  const attachmentIds: string[] = []
  for (const name of ['beans.png', 'peas.png', 'leek.png'])
    attachmentIds.push(await uploadElsewhere(page, picture(name)))
  await callElsewhere(page, 'note.create', { content: 'Sown today', type: 'QUENZ', attachmentIds })
  await page.goto('/')
  const tiles = page.getByRole('article').locator('.image-tile')
  await expect(tiles).toHaveCount(3)
  const tops = await tiles.evaluateAll((all) => all.map((tile) => tile.getBoundingClientRect().top))
  expect(new Set(tops).size).toBe(1)
})
