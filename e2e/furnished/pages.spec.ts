import { pages } from '../../src/screens/pages.tsx'
import { expect, test } from '../accounts/journey.ts'
import { furnish } from './furnish.ts'

/** Pages that only people without a session see. */
const signedOut = ['/signin', '/signup']

test('after a year of use, every page fits on a phone', { tag: '@phone-only' }, async ({
  page,
  visitor,
  account,
}) => {
  // It opens more than twenty pages.
  test.slow()
  await visitor.register(account)
  const { blog, post, sharedFile, noteId } = await furnish(page)
  const addresses: Record<string, string> = {
    '/detail/*': `/detail?id=${noteId}`,
    '/share/:id': `/share/${post}`,
    '/share/file/:token': `/share/file/${sharedFile}`,
    '/@:slug/n/:id': `/@${blog}/n/${post}`,
    '/@:slug/*': `/@${blog}`,
    '/blog/*': `/blog/${blog}`,
  }
  const open = (path: string) =>
    test.step(path, async () => {
      await page.goto(addresses[path] ?? path, { waitUntil: 'networkidle' })
      const overflows = await page
        .locator('html, .scroll-area')
        .evaluateAll((boxes) => boxes.map((box) => box.scrollWidth - box.clientWidth))
      expect.soft(Math.max(...overflows), `${path} scrolls sideways`).toBeLessThanOrEqual(0)
    })

  const paths = pages.map(({ path }) => path)
  expect(paths).toEqual(expect.arrayContaining(signedOut))
  for (const path of paths.filter((path) => !signedOut.includes(path))) await open(path)
  await page.context().clearCookies()
  for (const path of signedOut) await open(path)
})
