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

test('what is sent from one tab takes nothing away that is being written in another', async ({
  page,
  context,
  visitor,
  account,
}) => {
  await visitor.register(account)
  const other = await context.newPage()
  for (const tab of [page, other]) await tab.goto('/', { waitUntil: 'networkidle' })

  await write(page, 'A long letter')
  await write(other, 'Quick', '')
  await page.reload()
  expect(await draftIn(page)).toBe('A long letter')

  await write(page, 'A longer letter')
  await write(other, 'Half a thought')
  // Nobody comes back to the first tab: the window is closed with both.
  await other.reload()
  expect(await draftIn(other)).toBe('A longer letter\n\nHalf a thought')
})
