import type { Page } from '@playwright/test'
import { chromiumLaunch } from '../../tools/chromium.ts'
import { expect } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { test as base, sandboxNotice } from './appOwner.ts'

const { args, ...launch } = chromiumLaunch()

/** The owner of the Apps is signed in. */
export const test = base.extend({
  // As on most people's computers, each frame has a process of its own. Without it the focus moves in another order.
  launchOptions: [{ ...launch, args: [...args, '--site-per-process'] }, { scope: 'worker' }],
  expectedErrors: [new RegExp(`${sandboxNotice.source}|extensions.data`)],
  apps: async ({ apps, visitor, account }, use) => {
    await visitor.register(account)
    await use(apps)
  },
})

export const secret = 'correct horse battery staple'

/** Letters that are typed before the page has noticed the theft. */
export const mostLost = 2

/** Opens a toolbar App, and returns its window. */
export async function openApp(page: Page, visitor: Visitor, name: string) {
  await visitor.button('plugin').click()
  await page.getByRole('menuitem', { name, exact: true }).click()
  const view = page.getByRole('region', { name, includeHidden: true })
  await expect(view.locator('iframe').first()).toBeVisible()
  return view
}

/** Types a text while frames may be removed. The browser never confirms a key that was on its way to one of them. */
export async function typeOn(page: Page, text: string, delay = 70) {
  for (const letter of text) {
    await Promise.race([page.keyboard.type(letter), page.waitForTimeout(2000)])
    await page.waitForTimeout(delay)
  }
}
