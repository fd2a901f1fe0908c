import { expect, test } from '../accounts/journey.ts'
import { callElsewhere, writeElsewhere } from '../notes/writing.ts'

test('the statistics count the notes of each month', async ({ page, visitor, account }) => {
  await visitor.register(account)
  const today = new Date()
  const lastMonth = new Date(today.getFullYear(), today.getMonth() - 1, 15, 12)
  await writeElsewhere(page, 'Three words today')
  for (const text of ['One two #garden', 'Three four five']) {
    const id = await writeElsewhere(page, text)
    await callElsewhere(page, 'note.update', { id, baseVersion: 1, createdAt: lastMonth.toISOString() })
  }
  await page.goto('/')
  await visitor.showSidebar()
  await page.getByRole('link', { name: visitor.text('analytics'), exact: true }).click()

  const figure = (label: string) =>
    page
      .locator('.stat-card')
      .filter({ has: page.getByRole('heading', { name: visitor.text(label), exact: true }) })
  await expect(figure('total-words')).toContainText(/\D3$/)
  await expect(figure('total-notes')).toContainText('3')

  const picker = page.getByRole('button', { name: visitor.text('select-month') })
  for (const month of [5, 3, 1]) {
    await picker.click()
    await page.getByRole('menuitemradio').nth(month).click()
  }
  await expect(figure('note-count')).toContainText('2')
  await expect(figure('total-words')).toContainText(/\D6$/)
  await expect(page.getByRole('img', { name: visitor.text('tag-distribution') })).toBeVisible()
})
