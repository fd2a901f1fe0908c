import { pages } from '../../src/screens/pages.tsx'
import { expect } from '../accounts/journey.ts'
import { sandboxNotice, test } from '../apps/appOwner.ts'
import { barriersOn } from './barriers.ts'
import { furnish } from './furnish.ts'

/** The page for developers looks for Apps that run on this machine. */
const noAppServer = /127\.0\.0\.1:52123/

test.use({
  serviceSettings: { hasDemoModel: true },
  expectedErrors: [RegExp(`${sandboxNotice.source}|${noAppServer.source}`)],
})

/** Pages that only people without a session see. */
const signedOut = ['/signin', '/signup']

test('after a year of use, every page fits on a phone, and is open to everybody', {
  tag: '@phone-only',
}, async ({ page, visitor, account, apps }) => {
  // It opens more than twenty pages.
  test.slow()
  await visitor.register(account)
  const addresses = new Map(Object.entries(await furnish(page)))
  await apps.listSamples()
  await apps.installSample('habits')
  addresses.set('/apps/:appId', '/apps/cloud.quenzo.habits')
  addresses.set('/apps/run/:appId/:contributionId', '/apps/run/cloud.quenzo.habits/habits')
  const open = (path: string) =>
    test.step(path, async () => {
      const address = addresses.get(path) ?? path
      expect(address, 'e2e/furnished/furnish.ts has nothing for this page to show').not.toMatch(/:|\*/)
      await page.goto(address, { waitUntil: 'networkidle' })
      const overflows = await page
        .locator('html, .scroll-area')
        .evaluateAll((boxes) => boxes.map((box) => box.scrollWidth - box.clientWidth))
      expect.soft(Math.max(...overflows), `${path} scrolls sideways`).toBeLessThanOrEqual(0)
      expect.soft(await barriersOn(page), `${path} has barriers`).toEqual([])
    })

  const paths = pages.map(({ path }) => path)
  expect(paths).toEqual(expect.arrayContaining(signedOut))
  for (const path of paths.filter((path) => !signedOut.includes(path))) await open(path)
  await page.context().clearCookies()
  for (const path of signedOut) await open(path)
})
