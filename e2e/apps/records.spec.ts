import { readFileSync } from 'node:fs'
import { expect } from '../accounts/journey.ts'
import { sandboxNotice, test } from './appOwner.ts'

test.use({ expectedErrors: [sandboxNotice] })

test('what an App keeps is found by the search, and comes back from the bin @phone', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  const texts = JSON.parse(readFileSync('samples/habits/locales/en.json', 'utf8'))
  const button = (key: string) => page.getByRole('button', { name: texts[key], exact: true })
  await visitor.register(account)
  await apps.installSample('habits')
  await page.goto('/apps/run/cloud.quenzo.habits/habits')
  await page.getByRole('textbox', { name: texts.new }).fill('Water the beans')
  await button('add').click()
  const habit = page.getByRole('heading', { name: 'Water the beans' })
  await expect(habit).toBeVisible()

  await page.goto('/', { waitUntil: 'networkidle' })
  const found = page.getByRole('option', { name: 'Water the beans' })
  const search = async () => {
    await page.keyboard.press('Control+k')
    await page.getByRole('combobox', { name: visitor.text('global-search') }).fill('BEANS water')
  }
  await search()
  await page.getByRole('tab', { name: visitor.text('plugin') }).click()
  await found.click()

  // The App opens with this habit, not with all of them, and does so again.
  await button('back').click()
  await search()
  await found.click()
  page.on('dialog', (dialog) => dialog.accept())
  await button('delete').click()
  await expect(habit).toBeHidden()
  await page.goto('/trash')
  await page.getByRole('tab', { name: visitor.text('app-data') }).click()
  const entry = page.getByRole('listitem').filter({ hasText: 'Water the beans' })
  await expect(entry).toContainText('Habit Tracker')
  await entry.getByRole('button', { name: visitor.text('restore') }).click()
  await expect(entry).toBeHidden()
  await search()
  await expect(found).toBeVisible()
})
