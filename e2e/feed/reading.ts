import { expect, type Locator, type Page, type Route } from '@playwright/test'
import type { Visitor } from '../accounts/Visitor.ts'

export async function choose(visitor: Visitor, card: Locator, command: string) {
  await card.getByRole('button', { name: visitor.text('more'), exact: true }).click()
  await visitor.page.getByRole('menuitem', { name: visitor.text(command), exact: true }).click()
}

/** Scrolls to the end of the list, which must report this many notes. */
export async function readToEnd(visitor: Visitor, count: number) {
  const { page } = visitor
  const end = page.getByText(visitor.text('all-notes-have-been-loaded', { items: String(count) }))
  const { width = 0, height = 0 } = page.viewportSize() ?? {}
  // Below the composer, which does not scroll with the list.
  await page.mouse.move(width / 2, height * 0.7)
  await expect(async () => {
    await page.mouse.wheel(0, 3000)
    await expect(end).toBeInViewport({ timeout: 100 })
  }).toPass({ intervals: [100] })
}

/** Holds back the next matching request until `release` is called. Then it continues, or ends as `finish` says. */
export async function holdBack(
  page: Page,
  address: RegExp,
  finish = (route: Route): Promise<unknown> => route.continue(),
) {
  const asked = Promise.withResolvers<void>()
  const released = Promise.withResolvers<void>()
  await page.route(
    address,
    async (route) => {
      asked.resolve()
      await released.promise
      await finish(route)
    },
    { times: 1 },
  )
  return { asked: asked.promise, release: released.resolve }
}

/** Holds back the answer to a change, then loses it, also when the page sends the change again by itself. */
export async function holdBackToLose(page: Page, address: RegExp) {
  await page.route(address, (route) => route.abort())
  return holdBack(page, address, (route) => route.abort())
}
