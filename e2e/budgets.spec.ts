import type { Page } from '@playwright/test'
import { test } from './accounts/journey.ts'
import { expect } from './fixtures.ts'
import { callElsewhere, writeElsewhere } from './notes/writing.ts'
import { openBlog, publish } from './publishing/blogging.ts'

declare global {
  interface Window {
    shownAt?: number
  }
}

/** Kilobytes of compressed code before the element of an XPath appears, with the page itself, which has some scripts in it. */
async function codeBefore(page: Page, path: string, element: string): Promise<number> {
  await page.addInitScript((element) => {
    new MutationObserver((_, watcher) => {
      if (!document.evaluate(element, document, null, XPathResult.BOOLEAN_TYPE).booleanValue) return
      window.shownAt = performance.now()
      watcher.disconnect()
    }).observe(document, { childList: true, subtree: true })
  }, element)
  await page.goto(path)
  await page.waitForFunction(() => window.shownAt)
  return page.evaluate(() =>
    performance
      .getEntries()
      .filter((entry) => entry instanceof PerformanceResourceTiming)
      .filter(({ entryType, name }) => entryType === 'navigation' || name.endsWith('.js'))
      .filter(({ startTime }) => startTime < (window.shownAt ?? 0))
      .reduce((sum, entry) => sum + entry.encodedBodySize / 1024, 0),
  )
}

test('the sign-in screen can be used after 150 KB of code', async ({ page }) => {
  const size = await codeBefore(page, '/signin', '//input[@type="password"]')
  expect(size).toBeGreaterThan(0)
  expect(size).toBeLessThan(150)
})

test('the first note is on screen after 270 KB of code', async ({ page, visitor, account }) => {
  await visitor.register(account)
  await writeElsewhere(page, 'First of all')
  const size = await codeBefore(page, '/', '//*[contains(text(), "First of all")]')
  expect(size).toBeGreaterThan(0)
  expect(size).toBeLessThan(270)
})

test('a shared note is read after 220 KB of code', async ({ page, visitor, account }) => {
  await visitor.register(account)
  const id = await writeElsewhere(page, 'Read by others')
  const { shareEncryptedUrl } = await callElsewhere(page, 'note.shareNote', { id, isCancel: false })
  const size = await codeBefore(
    page,
    `/share/${shareEncryptedUrl}`,
    '//*[contains(text(), "Read by others")]',
  )
  expect(size).toBeGreaterThan(0)
  expect(size).toBeLessThan(220)
})

test('a shared conversation is read after 225 KB of code', async ({ page, visitor, account }) => {
  await visitor.register(account)
  const { id } = await callElsewhere(page, 'agentRun.createConversation', { title: 'Read by friends' })
  const { shareToken } = await callElsewhere(page, 'conversation.setShare', { id, shared: true })
  const text = '//h1//*[contains(text(), "Read by friends")]'
  expect(await codeBefore(page, `/ai-share/${shareToken}`, text)).toBeLessThan(225)
})

test('a public blog is read after 170 KB of code, and its posts after 220 KB', async ({
  page,
  visitor,
  account,
  browser,
  baseURL,
}) => {
  await visitor.register(account)
  const slug = await openBlog(page)
  const token = await publish(page, 'Read by many')
  const text = '//*[contains(text(), "Read by many")]'
  for (const [path, kilobytes] of [
    [`/@${slug}`, 170],
    [`/@${slug}/n/${token}`, 220],
  ] as const) {
    const reader = await browser.newPage({ baseURL })
    expect(await codeBefore(reader, path, text)).toBeLessThan(kilobytes)
    await reader.close()
  }
})

test('the editor comes without the typesetter of formulas', async ({ page, visitor, account }) => {
  const files: string[] = []
  page.on('request', (request) => files.push(request.url()))
  await visitor.register(account)
  await page.setViewportSize({ width: 1280, height: 800 })
  await page.goto('/')
  await expect(page.locator('[data-slate-editor]')).toBeVisible({ timeout: 30_000 })
  expect(files.filter((file) => file.includes('katex'))).toEqual([])
})
