import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { noteStore } from './writing.ts'

/** What a tab opens its composer with. */
const draftIn = async (page: Page) =>
  (await noteStore(page)).evaluate((notes) => notes?.createContentStorage.value.content)

const write = async (page: Page, ...contents: string[]) =>
  (await noteStore(page)).evaluate((notes, contents) => {
    for (const content of contents) {
      notes?.createContentStorage.save({ content })
      notes?.flushContentDrafts()
    }
  }, contents)

/** What one tab stores reaches the others a moment later. */
const knows = (page: Page, text: string) =>
  page.waitForFunction((text) => Object.values(localStorage).join().includes(text), text)

test('what is sent from one tab takes nothing away that is being written in another', async ({
  page,
  context,
  visitor,
  account,
}) => {
  await visitor.register(account)
  const other = await context.newPage()
  for (const tab of [page, other]) await tab.goto('/', { waitUntil: 'networkidle' })
  // A tab that starts later begins with what the other has written.
  for (const tab of [page, other]) await expect(tab.getByRole('main')).toBeVisible()

  await write(page, 'A long letter')
  await knows(other, 'A long letter')
  await write(other, 'Quick', '')
  await page.reload()
  await expect.poll(() => draftIn(page)).toBe('A long letter')

  await write(page, 'A longer letter')
  await knows(other, 'A longer letter')
  await write(other, 'Half a thought')
  // Nobody comes back to the first tab: the window is closed with both.
  await other.reload()
  await expect.poll(() => draftIn(other)).toBe('A longer letter\n\nHalf a thought')
})
