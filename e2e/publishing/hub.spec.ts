import { randomUUID } from 'node:crypto'
import { expect, newAccount, test } from '../accounts/journey.ts'
import { choose } from '../feed/reading.ts'
import { callElsewhere } from '../notes/writing.ts'
import { openBlog, publish } from './blogging.ts'

test('people read the notes of their own site and of one that they follow', async ({
  page,
  visitor,
  account,
  service,
}) => {
  await visitor.register(account)
  await openBlog(page)
  const token = await publish(page, 'We walked [home](/notes).')

  await page.goto('/hub')
  const card = page.getByRole('article').filter({ hasText: 'We walked home' })
  await expect(card).toBeVisible()

  // Under its other name, this service is another site.
  const other = service.origin.replace('localhost', '127.0.0.1')
  await page.getByRole('button', { name: visitor.text('follow'), exact: true }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('textbox', { name: visitor.text('site-url') }).fill(`${other}/hub`)
  await page.keyboard.press('Enter')
  await page.getByRole('tab', { name: new URL(other).host }).click()
  const address = `${other}/share/${token}`
  await expect(card.getByRole('link', { name: 'We walked home' })).toHaveAttribute('href', address)
  const articles = page.getByRole('button', { name: visitor.text('show-as-articles') })
  await articles.click()
  await expect(articles).toHaveAttribute('aria-pressed', 'false')
  await expect(card.getByRole('link', { name: 'home' })).toHaveAttribute('href', `${other}/notes`)
  await expect(card.getByRole('button', { name: visitor.text('more') })).toHaveCount(0)

  await page.getByRole('button', { name: visitor.text('following') }).click()
  await dialog.getByRole('button', { name: visitor.text('unfollow') }).click()
  await expect(page.getByRole('tab')).toHaveCount(1)
  await expect(card).toBeVisible()
})

test('people select their own notes in the hub, and no others', async ({ page, visitor, account }) => {
  await visitor.register(newAccount())
  await openBlog(page)
  await publish(page, 'Written by somebody else')
  await page.context().clearCookies()
  await visitor.register(account)
  await openBlog(page)
  for (const note of ['Red kite', 'Blue kite']) await publish(page, note)

  await page.goto('/hub')
  const card = (text: string) => page.getByRole('article').filter({ hasText: text })
  await choose(visitor, card('Red kite'), 'select-all')
  const bar = page.getByRole('region', { name: visitor.text('multiple-select') })
  await expect(bar.getByRole('status')).toHaveText('2')
  await bar.getByRole('button', { name: visitor.text('delete') }).click()
  await page
    .getByRole('dialog')
    .getByRole('button', { name: visitor.text('confrim') })
    .click()
  await expect(card('kite')).toHaveCount(0)
  await expect(card('Written by somebody else')).toBeVisible()
})

test('a note is in the hub once, and a pinned one in its place, however much is published while people read', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await openBlog(page)
  const id = randomUUID()
  await publish(page, 'Chapter 1', { id })
  await callElsewhere(page, 'note.update', { id, baseVersion: 0, isTop: true })
  for (let chapter = 2; chapter <= 32; chapter++) await publish(page, `Chapter ${chapter}`)

  await page.goto('/hub')
  // Other journeys have posts behind them.
  const cards = page.getByRole('article').filter({ hasText: 'Chapter' })
  await expect(cards).toHaveCount(30)
  await publish(page, 'Chapter 33')
  await cards.last().scrollIntoViewIfNeeded()
  await expect(cards).toHaveCount(32)
  await expect(cards.first()).toContainText('Chapter 32')
  await expect(cards.last()).toContainText('Chapter 1')
})
