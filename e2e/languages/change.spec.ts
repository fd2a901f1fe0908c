import { expect, test } from '../accounts/journey.ts'
import { Visitor } from '../accounts/Visitor.ts'
import { callElsewhere, writeElsewhere } from '../notes/writing.ts'

test('another language changes the open page, its dates and what it counts, without a reload', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await writeElsewhere(page, 'Written today')
  const id = await writeElsewhere(page, 'Written in March')
  const createdAt = new Date(2024, 2, 7, 12).toISOString()
  await callElsewhere(page, 'note.update', { id, baseVersion: 1, createdAt })
  await page.goto('/')
  const card = page.locator('[data-note-card-id]').filter({ hasText: 'Written in March' })
  await expect(card).toContainText('2024-03-07')

  await visitor.openUserMenu()
  await page.getByRole('menuitem', { name: 'Settings' }).click()
  const settings = page.getByRole('dialog')
  await settings.getByRole('button', { name: 'Preferences', exact: true }).click()
  await settings.getByRole('button', { name: 'Language: English' }).click()
  await page.getByRole('menuitemradio', { name: 'Русский' }).click()

  const russian = new Visitor(page, 'ru')
  await expect(settings.getByRole('heading', { name: russian.text('preference') })).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(card).toContainText('07.03.2024')
  await page.getByRole('link', { name: russian.text('analytics') }).click()
  const days = page.locator('.stat-card').filter({ hasText: russian.text('total-active-days') })
  await expect(days).toContainText('2дня')

  await page.goto('/')
  await expect(card).toContainText('07.03.2024')
})
