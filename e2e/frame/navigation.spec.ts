import type { Locator } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { writeElsewhere } from '../notes/writing.ts'

const entries = [
  ['notes', '/notes'],
  ['trash', '/trash'],
  ['quenzo', '/'],
] as const

const entry = (visitor: Visitor, name: string) =>
  visitor.page
    .getByRole('navigation', { name: visitor.text('sidebar-customization') })
    .getByRole('link', { name: visitor.text(name), exact: true })

async function expectPage(visitor: Visitor, name: string, path: string) {
  await expect(visitor.page.getByRole('banner').getByRole('heading')).toHaveText(visitor.text(name))
  expect(new URL(visitor.page.url()).pathname).toBe(path)
}

/** Presses Tab until the target has the focus. */
async function tabTo(target: Locator) {
  const page = target.page()
  for (let presses = 0; presses < 30; presses += 1) {
    await page.keyboard.press('Tab')
    if (await target.evaluate((element) => element === document.activeElement)) return
  }
  throw new Error(`The Tab key does not lead to ${target}`)
}

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/')
})

test('every entry leads to its page, and Back through them all', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  for (const [name, path] of entries) {
    await visitor.showSidebar()
    await entry(visitor, name).click()
    await expectPage(visitor, name, path)
  }
  for (const [name, path] of entries.slice(0, -1).reverse()) {
    await page.goBack()
    await expectPage(visitor, name, path)
    if (!visitor.isOnPhone) await expect(entry(visitor, name)).toHaveAttribute('aria-current', 'page')
  }
})

test('the keyboard alone is enough', { tag: '@phone' }, async ({ page, visitor }) => {
  for (const [name, path] of entries) {
    if (visitor.isOnPhone) {
      await tabTo(visitor.button('show-sidebar'))
      await page.keyboard.press('Enter')
    }
    await tabTo(entry(visitor, name))
    await page.keyboard.press('Enter')
    await expectPage(visitor, name, path)
  }
})

test('what the sidebar hides is in the user menu, each and every time', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  // Phones close two overlays before they navigate, which used to race: repeat it.
  for (let times = visitor.isOnPhone ? 10 : 1; times > 0; times -= 1) {
    await visitor.openUserMenu()
    await page.getByText(visitor.text('archived'), { exact: true }).click()
    await expectPage(visitor, 'archived', '/archived')
    await page.goBack()
    await expectPage(visitor, 'quenzo', '/')
  }
})

test('Back closes what lies over the page, one by one', { tag: '@phone' }, async ({ page, visitor }) => {
  await visitor.openUserMenu()
  const archive = page.getByText(visitor.text('archived'), { exact: true })
  await expect(archive).toBeVisible()
  await page.goBack()
  await expect(archive).toBeHidden()
  if (visitor.isOnPhone) {
    await expect(entry(visitor, 'notes')).toBeVisible()
    await page.goBack()
    await expect(entry(visitor, 'notes')).toBeHidden()
  }
  await expectPage(visitor, 'quenzo', '/')
})

test('people come back to the tab of the settings that they have left', { tag: '@phone-only' }, async ({
  page,
  visitor,
}) => {
  await page.goto('/settings')
  const about = visitor.button('about')
  await about.click()
  await expect(about).toBeHidden()
  await visitor.button('back').click()
  await expect(about).toBeFocused()
  await expect(about).toBeInViewport()
})

test('an address without a page leads home', async ({ page, visitor }) => {
  await page.goto('/no/such/page')
  await expectPage(visitor, 'quenzo', '/')
  await page.goto('/?path=trash&tagId=3')
  await expectPage(visitor, 'trash', '/trash')
  expect(new URL(page.url()).search).toBe('?tagId=3')
})

test('the search has what was typed before it appeared, and returns the focus', async ({ page, visitor }) => {
  let release = () => {}
  const held = new Promise<void>((resolve) => {
    release = resolve
  })
  await page.route(/\/frame-[^/]*\.js$/, async (route) => {
    await held
    await route.continue()
  })
  await page.reload({ waitUntil: 'commit' })
  const notes = entry(visitor, 'notes')
  await notes.focus()
  await page.keyboard.press('ControlOrMeta+k')
  await page.keyboard.type('pinto ')
  release()
  const search = page.getByRole('combobox', { name: visitor.text('global-search') })
  await expect(search).toBeFocused()
  await page.keyboard.type('beans')
  await page.keyboard.press('ControlOrMeta+k')
  await expect(search).toHaveValue('pinto beans')
  await page.keyboard.press('Escape')
  // The search is still fading out.
  await page.keyboard.press('ControlOrMeta+k')
  await page.keyboard.press('Escape')
  await expect(notes).toBeFocused()
})

test('at a zoom of 400 %, notes and search hits are in sight', async ({ page }) => {
  await writeElsewhere(page, 'Sow the beans')
  await page.setViewportSize({ width: 320, height: 200 })
  await page.reload()
  await expect(page.getByText('Sow the beans')).toBeVisible()
  await expect(page.locator('.bottom-bar')).toBeHidden()
  await page.keyboard.press('ControlOrMeta+k')
  await page.getByRole('dialog').getByRole('combobox').fill('beans')
  await expect(page.getByRole('option', { name: 'beans' })).toBeInViewport({ ratio: 0.5 })
})

test('in a narrow window, Space does not open the sidebar again after a page was chosen there', async ({
  page,
  visitor,
}) => {
  await page.setViewportSize({ width: 640, height: 400 })
  await page.goto('/notes')
  await visitor.button('show-sidebar').click()
  await entry(visitor, 'quenzo').click()
  await expectPage(visitor, 'quenzo', '/')
  await page.keyboard.press('Space')
  await expect(visitor.button('show-sidebar')).toBeVisible()
  await expect(entry(visitor, 'notes')).toBeHidden()
})
