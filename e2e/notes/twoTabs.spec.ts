import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { noteStore, readElsewhere, writeElsewhere } from './writing.ts'

test.use({ expectedErrors: [/Failed to load resource/] })

test.beforeEach(({ visitor, account }) => visitor.register(account))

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

/** On a busy machine, a closed tab counts as open for another moment. */
const isAlone = (page: Page) =>
  page.waitForFunction(async () => {
    const { held = [] } = await navigator.locks.query()
    return held.filter(({ name }) => name?.startsWith('quenzo-window-')).length === 1
  })

test('what is sent from one tab takes nothing away that is being written in another', async ({
  page,
  context,
}) => {
  const other = await context.newPage()
  for (const tab of [page, other]) await tab.goto('/', { waitUntil: 'networkidle' })
  // Both editors must have mounted: the later one would read the other's draft, or save its own empty text over the words
  // that `write` puts beneath it.
  for (const tab of [page, other]) await expect(tab.locator('[data-slate-editor]')).toBeVisible()

  await write(page, 'A long letter')
  await write(other, 'Quick', '')
  await page.reload()
  await expect.poll(() => draftIn(page)).toBe('A long letter')

  await write(page, 'A longer letter')
  await write(other, 'Half a thought')
  // The first tab is still open, and keeps its text.
  await other.reload()
  await expect.poll(() => draftIn(other)).toBe('Half a thought')
  await expect(other.getByText('Half a thought')).toBeVisible()
  await page.close()
  await isAlone(other)
  await other.reload()
  await expect.poll(() => draftIn(other)).toBe('A longer letter\n\nHalf a thought')
  await expect(other.getByText('A longer letter')).toBeVisible()
})

test('a window beside another one shows the notes written there, once people turn to it', async ({
  page,
  context,
}) => {
  const other = await context.newPage()
  await other.goto('/', { waitUntil: 'networkidle' })
  await writeElsewhere(page, 'Sow the beans')
  // Neither window is ever hidden, and the browser of the tests takes both for the one in use.
  await other.evaluate(() => window.dispatchEvent(new Event('focus')))
  await expect(other.getByText('Sow the beans')).toBeVisible()
})

test('a tick that waits for its connection is sent by its own tab alone: people may take it back there', async ({
  page,
  context,
  visitor,
}) => {
  const id = await writeElsewhere(page, '- [ ] Bread')
  await page.goto('/')
  await page.route(/note\.(get|update)/, (route) => route.abort())
  await page.getByRole('checkbox').check()
  await expect(visitor.message('saved-offline')).toBeVisible()
  const other = await context.newPage()
  await other.goto('/', { waitUntil: 'networkidle' })
  await other.waitForTimeout(1500)
  expect(await readElsewhere(page, id)).toBe('- [ ] Bread')
  await page.close()
  await isAlone(other)
  await other.reload()
  await expect.poll(() => readElsewhere(other, id)).toBe('- [x] Bread')
})

test('each of several tabs that are reloaded at once keeps its own words', async ({ page, context }) => {
  const tabs = [page, await context.newPage(), await context.newPage(), await context.newPage()]
  const texts = tabs.map((_, index) => `Letter ${index}`)
  for (const [index, tab] of tabs.entries()) {
    await tab.goto('/')
    await expect(tab.locator('[data-slate-editor]')).toBeVisible()
    await write(tab, texts[index] ?? '')
  }
  for (const round of [1, 2, 3]) {
    await Promise.all(tabs.map((tab) => tab.reload()))
    // By then, each has taken over what it takes for that of closed windows.
    await page.waitForTimeout(5000)
    expect(await Promise.all(tabs.map(draftIn)), `reload ${round}`).toEqual(texts)
  }
})

test('over plain http, a new tab takes over only the words of closed ones', async ({ page, context }) => {
  // Browsers have locks in secure contexts only.
  await context.addInitScript(() => Reflect.deleteProperty(Navigator.prototype, 'locks'))
  const other = await context.newPage()
  for (const [index, tab] of [page, other].entries()) {
    await tab.goto('/')
    await expect(tab.locator('[data-slate-editor]')).toBeVisible()
    await write(tab, `Letter ${index}`)
  }
  // By then, the second has taken over what it takes for that of closed windows.
  await other.waitForTimeout(5000)
  expect(await draftIn(other)).toBe('Letter 1')
  await page.close()
  const next = await context.newPage()
  await next.goto('/')
  await expect(next.locator('[data-slate-editor]')).toHaveText('Letter 0')
  expect(await draftIn(other)).toBe('Letter 1')
})

test('over plain http, the words of a suspended tab are in one tab only', async ({ page, context }) => {
  await context.addInitScript(() => Reflect.deleteProperty(Navigator.prototype, 'locks'))
  await page.goto('/')
  const composer = page.locator('[data-slate-editor]')
  await expect(composer).toBeVisible()
  await write(page, 'A long letter')
  await page.reload()
  await expect(composer).toHaveText('A long letter')
  // It answers no other tab.
  await page.evaluate(() => Object.assign(BroadcastChannel.prototype, { postMessage() {} }))
  const reloaded = page.waitForEvent('load')
  const other = await context.newPage()
  await other.goto('/')
  await expect(other.locator('[data-slate-editor]')).toHaveText('A long letter')
  await reloaded
  await expect(composer).not.toContainText('A long letter')
  expect(await draftIn(other)).toBe('A long letter')
})

test('a new tab takes nothing from one that is still loading', async ({ page, context }) => {
  await page.goto('/')
  await expect(page.locator('[data-slate-editor]')).toBeVisible()
  await write(page, 'A long letter')
  const { promise: isAsked, resolve: ask } = Promise.withResolvers<void>()
  await page.route('**/assets/**', async (route) => {
    await isAsked
    await route.continue()
  })
  await page.reload({ waitUntil: 'commit' })
  const other = await context.newPage()
  await other.goto('/')
  await expect(other.locator('[data-slate-editor]')).toBeVisible()
  expect(await draftIn(other)).toBe('')
  ask()
  await expect(page.locator('[data-slate-editor]')).toHaveText('A long letter')
})
