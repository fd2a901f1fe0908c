import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { noteStore } from './writing.ts'

/** The draft in a tab's composer. */
const draftIn = async (page: Page) =>
  (await noteStore(page)).evaluate((notes) => notes?.createContentStorage.value.content)

const write = async (page: Page, ...contents: string[]) =>
  (await noteStore(page)).evaluate((notes, contents) => {
    for (const content of contents) {
      notes?.createContentStorage.save({ content })
      notes?.flushContentDrafts()
    }
  }, contents)

/** Storage events reach other tabs with a delay. */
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
  // Both tabs must have started, or the later one would read the other's draft.
  for (const tab of [page, other]) await expect(tab.getByRole('main')).toBeVisible()

  await write(page, 'A long letter')
  await knows(other, 'A long letter')
  await write(other, 'Quick', '')
  await page.reload()
  await expect.poll(() => draftIn(page)).toBe('A long letter')

  await write(page, 'A longer letter')
  await knows(other, 'A longer letter')
  await write(other, 'Half a thought')
  // The first tab is still open, and keeps its text.
  await other.reload()
  await expect.poll(() => draftIn(other)).toBe('Half a thought')
  await expect(other.getByText('Half a thought')).toBeVisible()
  await page.close()
  await other.reload()
  await expect.poll(() => draftIn(other)).toBe('A longer letter\n\nHalf a thought')
  await expect(other.getByText('A longer letter')).toBeVisible()
})
