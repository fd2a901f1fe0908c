import { expect, test } from '../accounts/journey.ts'
import { callElsewhere, writeElsewhere } from './writing.ts'

test('who goes back to a list finds it where they left it', async ({ page, visitor, account }) => {
  await visitor.register(account)
  for (let day = 1; day <= 40; day += 1)
    await writeElsewhere(page, `Day ${day}\n\n${'It rains. '.repeat(day)}`)
  await callElsewhere(page, 'note.trash', { id: await writeElsewhere(page, 'Old news') })
  await page.goto('/')
  const note = page.getByText('Day 21', { exact: true })
  await expect(async () => {
    await page.getByRole('article').last().scrollIntoViewIfNeeded()
    await expect(note).toBeVisible({ timeout: 300 })
  }).toPass()
  await note.scrollIntoViewIfNeeded()

  await visitor.showSidebar()
  await page.getByRole('link', { name: visitor.text('trash'), exact: true }).click()
  await expect(page.getByText('Old news')).toBeVisible()
  await page.goBack()
  await expect(note).toBeInViewport()
})
