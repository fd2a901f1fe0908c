import type { Page } from '@playwright/test'
import type { Note } from '../../src/contracts/notes/note.ts'
import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { askElsewhere, callElsewhere, writeElsewhere } from '../notes/writing.ts'
import { holdBack } from './reading.ts'

const cardOnTop = (page: Page) => page.locator('[data-walk-card="current"]')

async function openWalk(visitor: Visitor, isByKey = false) {
  const { page } = visitor
  await page.goto('/')
  const button = visitor.button('open-random-walk')
  await expect(button).toBeVisible()
  if (isByKey) await page.keyboard.press('Alt+r')
  else await button.click()
  await expect(page.locator('.walk')).toHaveAttribute('data-phase', 'ready')
  await expect(cardOnTop(page)).toBeVisible()
}

/** Turns the deck until the card with this text is on top. */
async function turnTo(page: Page, text: string) {
  for (;;) {
    const shown = await cardOnTop(page).innerText()
    if (shown.includes(text)) return
    await page.keyboard.press('ArrowRight')
    await expect(cardOnTop(page)).not.toHaveText(shown, { useInnerText: true })
  }
}

/** Pulls the card on top with the mouse, or with a finger at its head. */
async function pull(visitor: Visitor, x: number, y: number) {
  const { page } = visitor
  const deck = await page.locator('.walk-deck').boundingBox()
  const card = await cardOnTop(page).boundingBox()
  if (!deck || !card) throw new Error('No card is on top')
  // A card that is still on its way may reach over the edge of the screen.
  const from = { x: deck.x + deck.width / 2, y: card.y + 30 }
  if (!visitor.isOnPhone) {
    await page.mouse.move(from.x, from.y)
    await page.mouse.down()
    await page.mouse.move(from.x + x, from.y + y, { steps: 8 })
    await page.mouse.up()
    return
  }
  const devtools = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', share?: number) =>
    devtools.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: share === undefined ? [] : [{ x: from.x + x * share, y: from.y + y * share }],
    })
  await touch('touchStart', 0)
  for (const share of [0.1, 0.3, 0.6, 0.8, 1]) await touch('touchMove', share)
  await touch('touchEnd')
}

const texts = ['The pond was frozen', 'Buy less, mend more #home', 'A letter to Ada']

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  for (const text of texts) await writeElsewhere(page, text)
})

test('the deck is turned until it begins again, by keys and by hand', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  await openWalk(visitor, true)
  const seen: string[] = []
  for (const _ of texts) {
    const card = cardOnTop(page).locator('.walk-card-text')
    seen.push(await card.innerText())
    await page.keyboard.press('ArrowRight')
    await expect(card).not.toHaveText(seen.at(-1) ?? '')
  }
  expect(new Set(seen).size).toBe(texts.length)
  await expect(cardOnTop(page)).toContainText(seen[0] ?? '')

  await pull(visitor, 90, 0)
  await expect(cardOnTop(page)).toContainText(seen.at(-1) ?? '')
  await pull(visitor, -90, 0)
  await expect(cardOnTop(page)).toContainText(seen[0] ?? '')
})

test('a note is read, thrown away and taken back, and Back closes one layer at a time', {
  tag: '@phone',
}, async ({ page, visitor }) => {
  await openWalk(visitor)
  await turnTo(page, 'pond')
  await cardOnTop(page).click()
  const reader = page.getByRole('dialog', { name: 'The pond was frozen' })
  await expect(reader).toContainText('01')
  await page.keyboard.press('ArrowRight')
  await page.goBack()
  await expect(reader).toBeHidden()
  await expect(cardOnTop(page)).toContainText('pond')

  await pull(visitor, 0, 130)
  await expect(cardOnTop(page)).not.toContainText('pond')
  await visitor.button('undo').click()
  await expect(cardOnTop(page)).toContainText('pond')

  await page.goBack()
  await expect(page.locator('.walk')).toBeHidden()
  await expect(page.getByRole('article')).toHaveCount(3)
  await expect(page).toHaveURL('/')
})

test('only one card is thrown away at a time, and people who have turned on stay there', async ({
  page,
  visitor,
}) => {
  await openWalk(visitor)
  await turnTo(page, 'pond')
  const trash = await holdBack(page, /note\.trash/)
  await pull(visitor, 0, 130)
  await trash.asked
  await turnTo(page, 'letter')
  await pull(visitor, 0, 130)
  trash.release()
  await expect(visitor.message('delete-success')).toHaveCount(1)
  await expect(cardOnTop(page)).toContainText('letter')
  await page.keyboard.press('ArrowRight')
  await expect(cardOnTop(page)).toContainText('mend')
})

test('a double click takes one card, which can be put back as it was', async ({ page, visitor }) => {
  const lastChanges = async () =>
    (await askElsewhere(page, 'note.list')).items.map(({ updatedAt }: Note) => updatedAt)
  const before = await lastChanges()
  await openWalk(visitor)
  for (const command of ['delete', 'archive']) {
    await turnTo(page, 'pond')
    await visitor.button(command).click({ clickCount: 2, delay: 100 })
    await expect(visitor.button(command)).toBeEnabled()
    await expect(visitor.button('undo')).toHaveCount(1)
    await visitor.button('undo').click()
    await expect(cardOnTop(page)).toContainText('pond')
    await expect(visitor.button('undo')).toHaveCount(0)
  }
  expect(await lastChanges()).toEqual(before)
  await page.goto('/')
  await expect(page.getByRole('article')).toHaveCount(3)
})

test('what is done to the cards shows in the lists', async ({ page, visitor }) => {
  await openWalk(visitor)
  await turnTo(page, 'pond')
  await visitor.button('archive').click()
  await expect(visitor.message('archived')).toBeVisible()
  await expect(cardOnTop(page)).not.toContainText('pond')

  await turnTo(page, 'letter')
  await visitor.button('convert-to-note').click()
  await expect(visitor.button('convert-to-quenzo')).toBeVisible()
  await expect(cardOnTop(page)).toContainText(visitor.text('note'))

  await turnTo(page, 'mend')
  await visitor.button('edit').click()
  const editor = page.getByRole('dialog', { name: visitor.text('edit') }).getByRole('textbox')
  await expect(editor).toBeFocused()
  await page.keyboard.press('Control+End')
  await page.keyboard.type(' and sing')
  await page.keyboard.press('Control+Enter')
  await expect(cardOnTop(page)).toContainText('and sing')

  // A tag leads out of the walk.
  await cardOnTop(page).getByRole('link', { name: '#home' }).click()
  await expect(page.locator('.walk')).toBeHidden()
  await expect(page.getByRole('article')).toHaveText([/and sing/])
  await page.goto('/archived')
  await expect(page.getByRole('article')).toHaveText([/pond/])
  await page.goto('/notes')
  await expect(page.getByRole('article')).toHaveText([/letter/])
})

test('another time has other cards, or says that it has none', async ({ page, visitor }) => {
  const id = await writeElsewhere(page, 'A year ago')
  const lastYear = new Date()
  lastYear.setFullYear(lastYear.getFullYear() - 1)
  await callElsewhere(page, 'note.update', { id, baseVersion: 1, createdAt: lastYear.toISOString() })
  await openWalk(visitor)
  const choose = async (from: string, to: string) => {
    await page
      .locator('.walk')
      .getByRole('button', { name: visitor.text(from), exact: true })
      .click()
    await page.getByRole('menuitemradio', { name: visitor.text(to) }).click()
  }
  await choose('today', 'this-day-last-year')
  await expect(cardOnTop(page)).toContainText('A year ago')
  await visitor.button('delete').click()
  await expect(page.getByText(visitor.text('no-card-last-year'))).toBeVisible()
  await choose('this-day-last-year', 'all-time')
  await expect(cardOnTop(page)).toBeVisible()
})
