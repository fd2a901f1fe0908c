import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { writeElsewhere } from '../notes/writing.ts'
import { Writer } from './Writer.ts'

test.beforeEach(({ visitor, account }) => visitor.register(account))

/** Presses a button of the formatting bar, which phones have in the menu at the bottom. */
async function format(visitor: Visitor, name: string) {
  const { page } = visitor
  if (!visitor.isOnPhone) {
    return page
      .getByRole('toolbar')
      .getByRole('button', { name: visitor.text(name), exact: true })
      .click()
  }
  await visitor.button('more').last().tap()
  await page
    .getByRole('menu')
    .getByRole('button', { name: visitor.text(name), exact: true })
    .tap()
}

test('a note is formatted while it is written, and its card shows it', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.write('Garden')
  if (visitor.isOnPhone) {
    await visitor.button('more').last().tap()
    const menu = await page.getByRole('menu').boundingBox()
    const line = await writer.text.getByText('Garden').boundingBox()
    expect(menu && line && menu.y + menu.height).toBeLessThanOrEqual(line?.y ?? 0)
    await expect(writer.text, 'the on-screen keyboard stays open').toBeFocused()
    await page
      .getByRole('menu')
      .getByRole('button', { name: /^Turn into/ })
      .tap()
  } else {
    await page.keyboard.press('ControlOrMeta+a')
    const besideText = page.getByRole('toolbar', { name: visitor.text('selected-text') })
    await expect(besideText).toBeVisible()
    const formattingBar = page.getByRole('toolbar', { name: visitor.text('toolbar') })
    await expect(formattingBar.locator('.separator').first(), 'a line parts its groups').toBeVisible()
    const bar = await formattingBar.boundingBox()
    const { y = 0 } = (await besideText.boundingBox()) ?? {}
    expect(bar && bar.y + bar.height, 'the formatting bar is not covered').toBeLessThanOrEqual(y)
    await besideText.getByRole('button', { name: /^Turn into/ }).click()
  }
  await page.getByRole('menuitemradio', { name: visitor.text('heading-2') }).click()
  await page.keyboard.press('End')
  await page.keyboard.press('Enter')
  await format(visitor, 'bold')
  await page.keyboard.type('beans')
  await format(visitor, 'todo')
  await page.keyboard.press('Enter')
  await page.keyboard.type('poles')
  await format(visitor, 'emoji')
  await page.getByRole('button', { name: '🚀' }).first().click()
  await page.keyboard.type('!')
  await writer.send()

  const card = writer.card('Garden')
  await expect(card.getByRole('heading', { name: 'Garden' })).toBeVisible()
  await expect(card.getByRole('checkbox')).toHaveCount(2)
  await expect(card.locator('strong', { hasText: 'beans' })).toBeVisible()
  await expect(card).toContainText('poles🚀!')
})

test('a note is pinned, archived and thrown away from its editor', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Buy poles')
  await page.goto('/')
  const writer = new Writer(visitor)
  const card = writer.card('Buy poles')
  const choose = async (command: string) => {
    const dialog = page.getByRole('dialog').first()
    await dialog.getByRole('button', { name: visitor.text('more'), exact: true }).click()
    await page.getByRole('menuitem', { name: visitor.text(command), exact: true }).click()
  }
  await writer.choose(card, visitor.text('edit'))
  await expect(writer.text).toHaveText('Buy poles')
  await choose('top')
  await expect(visitor.message('update-successfully')).toBeVisible()
  await choose('archive')
  await choose('recovery')
  await choose('cancel-top')
  await choose('trash-note')
  await expect(card).toBeHidden()
  await page.goto('/trash')
  await expect(card).toBeVisible()
})

test('the toolbar of a table at the head of a note covers no other', async ({ page, visitor }) => {
  await page.goto('/')
  await new Writer(visitor).write('/table')
  await expect(page.getByRole('option').first()).toBeVisible()
  await page.keyboard.press('Enter')
  await expect(page.getByRole('toolbar', { name: visitor.text('table') })).toBeVisible()
  const bold = page
    .getByRole('toolbar', { name: visitor.text('toolbar') })
    .getByRole('button', { name: visitor.text('bold'), exact: true })
  // It would not reach a button that is covered.
  await bold.click()
  await expect(bold).toHaveAttribute('aria-pressed', 'true')
})

test('a double click selects a word of a table that gets its toolbar', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Catch\n\n| fish |\n|---|\n| herring |\n\nsold')
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.card('Catch').getByText('Catch').dblclick()
  const word = page.getByRole('dialog').getByText('herring')
  await word.dblclick({ delay: 50 })
  expect(await page.evaluate(() => String(getSelection()))).toBe('herring')
})
