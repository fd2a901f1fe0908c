import { readFileSync } from 'node:fs'
import type { FrameLocator } from '@playwright/test'
import { expect } from '../accounts/journey.ts'
import { picture } from '../composer/picture.ts'
import { test as base, sandboxNotice } from './appOwner.ts'

/** The open Vault of a new account. */
const test = base.extend<{ vault: FrameLocator }>({
  async vault({ page, visitor, account, apps }, use) {
    await visitor.register(account)
    await apps.installSample('vault')
    await page.goto('/apps/run/cloud.quenzo.vault/vault')
    await use(page.frameLocator('iframe[title="Vault"]'))
  },
})

test.use({ expectedErrors: [new RegExp(`${sandboxNotice.source}|Failed to load resource`)] })

for (const [language, locale, theme] of [
  ['en', 'en', 'dark'],
  ['zh', 'zh-CN', 'light'],
] as const) {
  test.describe(`${language}, ${theme}`, () => {
    test.use({ language })
    test('passwords are kept in an App, until it is uninstalled @phone', async ({
      page,
      visitor,
      account,
      apps,
      service,
    }) => {
      const texts = JSON.parse(readFileSync(`samples/vault/locales/${locale}.json`, 'utf8'))
      const view = page.frameLocator(`iframe[title="${texts.title}"]`)
      const button = (key: string) => view.getByRole('button', { name: texts[key], exact: true })
      const field = (key: string) => view.getByLabel(texts[key], { exact: true })
      await page.addInitScript((choice) => {
        // The views have no storage.
        if (window === window.parent) localStorage.setItem('userTheme', choice)
      }, theme)
      await visitor.register(account)
      const { installationId } = await apps.installSample('vault')

      await page.goto('/apps/run/cloud.quenzo.vault/vault')
      await expect(page.getByRole('heading', { name: texts.title })).toBeVisible()
      await expect(view.locator('html')).toHaveAttribute('data-quenzo-theme', theme)
      await button('add').click()
      await field('name').fill('Library')
      await field('username').fill('ann')
      await button('make').click()
      const password = await field('password').inputValue()
      expect(password).toHaveLength(20)
      await view.locator('input[type=file]').setInputFiles(picture('照片.png'))
      await expect(view.getByRole('img', { name: texts.picture })).toBeVisible()
      await expect(view.getByRole('status')).toHaveText(texts.saved)

      await page.reload()
      await view.getByRole('button', { name: /Library/ }).click()
      await expect(field('password')).toHaveAttribute('type', 'password')
      await expect(field('password')).toHaveValue(password)
      await expect(view.getByRole('img', { name: texts.picture })).toBeVisible()
      // What failed shows above the lowest button too, which a phone has to scroll to.
      await view.locator('html').evaluate((root) => root.scrollTo(0, root.scrollHeight))
      await page.route('**/shares', (route) => route.abort(), { times: 1 })
      await button('share').click()
      await expect(view.getByRole('alert')).toBeInViewport({ ratio: 1 })
      await button('retry').click()
      await expect(field('link')).toHaveValue(/\/share\/secret#/)
      await button('withdraw').click()
      await expect(view.getByRole('alert')).toHaveText(texts.withdrawn)
      await expect(button('withdraw')).toBeHidden()
      await expect(button('share')).toBeVisible()
      const width = await view.locator('html').evaluate((root) => root.scrollWidth - root.clientWidth)
      expect(width).toBeLessThanOrEqual(0)

      await field('website').fill(`${service.origin}/signin`)
      const opened = page.context().waitForEvent('page')
      await button('open').click()
      await visitor.button('open').click()
      await (await opened).close()

      // Lifts the shield of the App.
      await page.locator('.view-frame').hover()
      await button('back').click()
      await button('settings').click()
      await field('length').selectOption('32')
      await button('back').click()
      await button('settings').click()
      await expect(field('length')).toHaveValue('32')

      await apps.uninstall(installationId)
      await button('back').click()
      await expect(page.getByRole('alert')).toHaveText(visitor.text('operation-failed'))
      await expect(page.getByText('This App is not installed.')).toBeVisible()
    })
  })
}

test('a page that was tampered with does not open, and a dead service can be tried again', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.installSample('vault')
  await page.route('**/resources/*/file.bin', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: `${await response.text()} ` })
  })
  await page.goto('/apps/run/cloud.quenzo.vault/vault')
  await expect(page.getByRole('alert')).toHaveText('Unable to load plugin UI.')
  // Another file may still be on its way.
  await page.unrouteAll({ behavior: 'wait' })
  await page.route('**/api/extensions/data/**', (route) => route.abort())
  await visitor.button('retry').click()
  const view = page.frameLocator('iframe[title="Vault"]')
  await expect(view.getByRole('alert')).toContainText('That did not work')
  await page.unroute('**/api/extensions/data/**')
  await view.getByRole('button', { name: 'Try again' }).click()
  await expect(view.getByText('Nothing kept yet')).toBeVisible()
})

test('a new entry with nothing but a picture is kept, an untouched one is not', async ({
  page,
  vault: view,
}) => {
  const button = (name: string) => view.getByRole('button', { name })
  await button('New entry').click()
  const uploaded = Promise.withResolvers<void>()
  await page.route('**/extensions/data/assets', async (route) => {
    await uploaded.promise
    await route.continue()
  })
  await view.locator('input[type=file]').setInputFiles(picture('card.png'))
  await expect(view.getByText('Saving …')).toHaveCount(2)
  uploaded.resolve()
  await button('All entries').click()
  await expect(button('Untitled')).toBeVisible()
  await button('New entry').click()
  await button('All entries').click()
  await expect(view.getByRole('listitem')).toHaveCount(1)
  await button('Untitled').click()
  await expect(view.getByRole('img', { name: 'Picture' })).toBeVisible()
})

test('an entry whose answer was lost on the way is saved again', async ({ page, vault: view }) => {
  await view.getByRole('button', { name: 'New entry' }).click()
  const name = view.getByLabel('Name', { exact: true })
  await expect(name).toBeFocused()
  const isUpdate = '**/api/extensions/data/secrets/*'
  await page.route(isUpdate, async (route) => {
    await route.fetch()
    await route.abort()
  })
  await name.fill('Libra')
  await expect(view.getByRole('alert')).toBeVisible()
  await page.unroute(isUpdate)
  await name.fill('Library')
  await expect(view.getByRole('status')).toHaveText('Saved')
  await view.getByRole('button', { name: 'All entries' }).click()
  await expect(view.getByRole('button', { name: 'Library' })).toBeVisible()
})

test('a new entry is saved also in a page from before an update, which lets the service choose its id', async ({
  page,
  vault: view,
}) => {
  await page.route('**/extensions/data/secrets', (route) => {
    const { id: _, ...input } = route.request().postDataJSON() ?? {}
    return route.continue(route.request().method() === 'POST' ? { postData: JSON.stringify(input) } : {})
  })
  await view.getByRole('button', { name: 'New entry' }).click()
  await view.getByLabel('Name', { exact: true }).fill('Library')
  await expect(view.getByRole('status')).toHaveText('Saved')
  await view.getByRole('button', { name: 'All entries' }).click()
  await expect(view.getByRole('button', { name: 'Library' })).toBeVisible()
})

test('what could not be saved is saved once its user goes on, if the connection is back', async ({
  page,
  vault: view,
}) => {
  await view.getByRole('button', { name: 'New entry' }).click()
  const name = view.getByLabel('Name', { exact: true })
  await expect(name).toBeFocused()
  await page.route('**/api/extensions/data/**', (route) => route.abort())
  await name.fill('Library')
  await expect(view.getByRole('alert')).toBeVisible()
  await page.unroute('**/api/extensions/data/**')
  await view.getByRole('button', { name: 'All entries' }).click()
  await expect(view.getByRole('button', { name: 'Library' })).toBeVisible()

  // Also if they have left the entry meanwhile.
  const password = view.getByLabel('Password', { exact: true })
  const isUpdate = '**/api/extensions/data/secrets/*'
  await view.getByRole('button', { name: 'Library' }).click()
  await page.route(isUpdate, (route) => route.abort())
  await password.fill('correct')
  await expect(view.getByRole('alert')).toBeVisible()
  await view.getByRole('button', { name: 'All entries' }).click()
  await expect(view.getByRole('button', { name: 'Library' })).toBeVisible()
  await page.unroute(isUpdate)
  await view.getByRole('button', { name: 'Library' }).click()
  await expect(password).toHaveValue('correct')
})

test('what was typed is saved to its last letter, however slow the connection and however people leave', async ({
  page,
  visitor,
  vault: view,
}) => {
  const password = view.getByLabel('Password', { exact: true })
  const arrived = (words: string) =>
    page.waitForResponse((response) => response.request().postData()?.includes(words) ?? false)
  await page.route(/extensions\/data\/secrets/, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 2000))
    await route.continue()
  })
  const leave = page.getByRole('link', { name: visitor.text('notes'), exact: true }).first()

  // Before the service has answered to the first letter.
  await view.getByRole('button', { name: 'New entry' }).click()
  await view.getByLabel('Name', { exact: true }).pressSequentially('Library')
  await password.pressSequentially('correct')
  const first = arrived('correct')
  await leave.click()
  await first
  await page.goBack()
  await view.getByRole('button', { name: 'Library' }).click()
  await expect(password).toHaveValue('correct')

  // With pauses, and by the browser's own buttons.
  await password.press('End')
  for (const word of [' horse', ' battery', ' staple']) {
    await password.pressSequentially(word)
    await page.waitForTimeout(400)
  }
  await password.pressSequentially('!')
  const last = arrived('horse battery staple!')
  await page.goForward()
  expect((await last).status()).toBe(200)
})

test('what is typed after a lost answer is saved as well, also if people leave at once', async ({
  page,
  visitor,
  vault,
}) => {
  await vault.getByRole('button', { name: 'New entry' }).click()
  await vault.getByLabel('Name', { exact: true }).fill('Library')
  await expect(vault.getByRole('status')).toHaveText('Saved')
  const changes = '**/extensions/data/secrets/*'
  await page.route(changes, async (route) => {
    await route.fetch()
    await route.abort()
  })
  const password = vault.getByLabel('Password', { exact: true })
  await password.fill('correct')
  await expect(vault.getByRole('alert')).toBeVisible()
  await page.unroute(changes)
  await page.route(changes, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1000))
    await route.continue()
  })
  await password.press('End')
  await password.pressSequentially(' horse')
  const saved = page.waitForResponse((response) => /correct horse/.test(response.request().postData() ?? ''))
  await page
    .getByRole('link', { name: visitor.text('notes'), exact: true })
    .first()
    .click()
  expect((await saved).status()).toBe(200)
})

test('a password typed without a connection is saved once it is back, also if people have left the App and updated it elsewhere', async ({
  page,
  visitor,
  apps,
  vault,
}) => {
  await vault.getByRole('button', { name: 'New entry' }).click()
  await vault.getByLabel('Name', { exact: true }).fill('Library')
  await expect(vault.getByRole('status')).toHaveText('Saved')
  await page.context().setOffline(true)
  const password = vault.getByLabel('Password', { exact: true })
  await password.pressSequentially('correct horse')
  await expect(vault.getByRole('alert')).toBeVisible()
  await page
    .getByRole('link', { name: visitor.text('notes'), exact: true })
    .first()
    .click()
  await expect(page.locator('iframe')).toHaveCount(0)
  await apps.updateSample('vault')
  await page.context().setOffline(false)
  await page.goBack()
  await vault.getByRole('button', { name: 'Library' }).click()
  await expect(password).toHaveValue('correct horse')
})

test('a password typed while the service restarts behind a proxy is saved afterwards, also if people have left the App', async ({
  page,
  visitor,
  vault,
}) => {
  await vault.getByRole('button', { name: 'New entry' }).click()
  await vault.getByLabel('Name', { exact: true }).fill('Library')
  await expect(vault.getByRole('status')).toHaveText('Saved')
  await page.route('**/extensions/data/**', (route) => route.fulfill({ status: 502 }))
  await vault.getByLabel('Password', { exact: true }).pressSequentially('correct horse')
  await expect(vault.getByRole('alert')).toBeVisible()
  await page
    .getByRole('link', { name: visitor.text('notes'), exact: true })
    .first()
    .click()
  await expect(page.locator('iframe')).toHaveCount(0)
  await page.waitForTimeout(1000)
  const saved = page.waitForResponse(
    (response) => /correct horse/.test(response.request().postData() ?? '') && response.ok(),
  )
  await page.unrouteAll()
  await saved
})

test('a password typed while the service restarts is saved afterwards, though nobody touches it again', async ({
  page,
  vault,
}) => {
  await page.clock.install()
  await vault.getByRole('button', { name: 'New entry' }).click()
  await page.route('**/extensions/data/**', (route) => route.fulfill({ status: 502 }))
  await vault.getByLabel('Password', { exact: true }).fill('correct horse')
  await expect(vault.getByRole('alert')).toBeVisible()
  await page.unrouteAll()
  await page.clock.fastForward(30_000)
  await expect(vault.getByRole('status')).toHaveText('Saved')
  await expect(vault.getByRole('alert')).toHaveCount(0)
})

test('people who sign out before a password is saved are asked first, also without a connection', async ({
  page,
  visitor,
  vault,
}) => {
  await vault.getByRole('button', { name: 'New entry' }).click()
  const held = Promise.withResolvers<void>()
  await page.route('**/extensions/data/secrets/*', async (route) => {
    await held.promise
    await route.continue()
  })
  const password = vault.getByLabel('Password', { exact: true })
  await password.pressSequentially('correct')
  await visitor.signOut()
  await visitor.button('cancel').click()
  held.resolve()
  await expect(vault.getByRole('status')).toHaveText('Saved')

  await page.unrouteAll()
  await page.context().setOffline(true)
  // Lifts the shield of the App.
  await page.locator('.view-frame').hover()
  await password.click()
  await password.pressSequentially(' horse')
  await expect(vault.getByRole('alert')).toBeVisible()
  await visitor.signOut()
  await visitor.button('cancel').click()
  await page.context().setOffline(false)
  await expect(vault.getByRole('status')).toHaveText('Saved')
})

test('an open password is closed a minute after its phone was signed out elsewhere @phone-only', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.installSample('vault')
  await page.clock.install()
  await page.goto('/apps/run/cloud.quenzo.vault/vault')
  const view = page.frameLocator('iframe[title="Vault"]')
  await view.getByRole('button', { name: 'New entry' }).click()
  await view.getByRole('button', { name: 'Make one up' }).click()
  await expect(view.getByRole('status')).toHaveText('Saved')
  await page.context().clearCookies()
  await page.clock.fastForward(60_000)
  await expect(visitor.button('sign-in')).toBeVisible()
  await expect(page.locator('iframe')).toHaveCount(0)
})

test('an entry that opens late does not take the place of one in which people write by then', async ({
  page,
  vault: view,
}) => {
  const button = (name: string | RegExp) => view.getByRole('button', { name })
  await button('New entry').click()
  await view.getByLabel('Name', { exact: true }).fill('Library')
  await button('All entries').click()

  const held = Promise.withResolvers<void>()
  await page.route('**/extensions/data/secrets/*/reveal', async (route) => {
    await held.promise
    await route.continue()
  })
  const isOpened = page.waitForResponse(/settings.pictures/)
  await button(/Library/).click()
  await button('New entry').click()
  const notes = view.getByLabel('Notes')
  await notes.pressSequentially('Open on ')
  held.resolve()
  await isOpened
  await page.keyboard.type('Sundays', { delay: 100 })
  await expect(notes).toHaveValue('Open on Sundays')
})

test('a link can be withdrawn also if the list of earlier ones comes only after it was made', async ({
  page,
  vault: view,
}) => {
  const button = (name: string | RegExp) => view.getByRole('button', { name })
  await button('New entry').click()
  await view.getByLabel('Name', { exact: true }).fill('Library')
  await button('All entries').click()

  const held = Promise.withResolvers<void>()
  await page.route('**/secrets/*/shares', async (route) => {
    if (route.request().method() !== 'GET') return route.continue()
    const response = await route.fetch()
    await held.promise
    await route.fulfill({ response })
  })
  await button(/Library/).click()
  await button('Share by a link').click()
  await expect(button('Withdraw unopened links')).toBeVisible()
  held.resolve()
  // The answer about this comes after the list.
  await view.getByLabel('Notes').fill('Open on Sundays')
  await expect(view.getByRole('status')).toHaveText('Saved')
  await expect(button('Withdraw unopened links')).toBeVisible()
})

test('a new entry whose answers are lost is there once', async ({ page, vault: view }) => {
  await page.route('**/extensions/data/secrets', async (route) => {
    if (route.request().method() !== 'POST') return route.continue()
    await route.fetch()
    await route.abort()
  })
  await view.getByRole('button', { name: 'New entry' }).click()
  await view.getByLabel('Name', { exact: true }).fill('Library')
  await expect(view.getByRole('alert')).toBeVisible()
  await page.unrouteAll()
  await view.getByRole('button', { name: 'Try again' }).click()
  await expect(view.getByRole('status')).toHaveText('Saved')
  await view.getByRole('button', { name: 'All entries' }).click()
  await expect(view.getByRole('listitem')).toHaveText([/Library/])
})

test('a password and a picture that were replaced by mistake come back, and so does a deleted entry', async ({
  page,
  visitor,
  vault: view,
}) => {
  const button = (name: string) => view.getByRole('button', { name, exact: true })
  const saved = view.getByRole('status').getByText('Saved')
  await button('New entry').click()
  await view.getByLabel('Name', { exact: true }).fill('Library')
  const password = view.getByLabel('Password', { exact: true })
  await password.fill('correct horse')
  await button('Make one up').dblclick()
  const made = await password.inputValue()
  await button('Undo').click()
  await expect(password).toHaveValue('correct horse')
  // The site asks for the old one, and then for the new one.
  await button('Undo').click()
  await expect(password).toHaveValue(made)

  await view.locator('input[type=file]').setInputFiles(picture('card.png'))
  const card = view.getByRole('img', { name: 'Picture' })
  await button('Remove the picture').click()
  await expect(card).toHaveCount(0)
  await button('Undo').last().click()
  await expect(card).toBeVisible()
  await expect(saved).toBeVisible()

  await button('Delete').dblclick()
  await expect(password).toBeVisible()
  await page.waitForTimeout(600)
  await button('Really delete?').click()
  await expect(view.getByText('Nothing kept yet')).toBeVisible()
  await page.goto('/trash?tab=apps')
  await expect(page.getByRole('listitem').filter({ hasText: 'Library' })).toBeVisible()
  await visitor.button('restore').click()
  await expect(page.getByText('Library')).toHaveCount(0)
  await page.goto('/apps/run/cloud.quenzo.vault/vault')
  await view.getByRole('button', { name: 'Library' }).click()
  await expect(password).toHaveValue(made)
  await expect(card).toBeVisible()
})

test('what is typed into an entry that was changed elsewhere becomes a second one', async ({
  page,
  vault: view,
}) => {
  const open = (place: FrameLocator) => place.getByRole('button', { name: 'Library' }).first().click()
  const passwordIn = (place: FrameLocator) => place.getByLabel('Password', { exact: true })
  await view.getByRole('button', { name: 'New entry' }).click()
  await view.getByLabel('Name', { exact: true }).fill('Library')
  await expect(view.getByRole('status')).toHaveText('Saved')

  const other = await page.context().newPage()
  await other.goto(page.url())
  const otherView = other.frameLocator('iframe[title="Vault"]')
  await open(otherView)
  await passwordIn(otherView).fill('from the phone')
  await expect(otherView.getByRole('status')).toHaveText('Saved')

  await page.bringToFront()
  await view.getByRole('button', { name: 'Share by a link' }).click()
  await expect(view.getByLabel('Link', { exact: true })).toBeVisible()
  await expect(view.getByRole('alert')).toHaveCount(0)
  await passwordIn(view).pressSequentially('from the laptop')
  await expect(view.getByRole('alert')).toContainText('second entry')
  await expect(view.getByRole('status')).toHaveText('Saved')
  await view.getByRole('button', { name: 'All entries' }).click()
  await expect(view.getByRole('listitem')).toHaveCount(2)
  await open(view)
  await expect(passwordIn(view)).toHaveValue('from the laptop')
})

for (const [deed, isDeleted] of [
  ['closed the App', false],
  ['deleted the entry', true],
] as const) {
  test(`words that could not be sent become a second entry if their writer has ${deed}, and the first was changed elsewhere`, async ({
    page,
    visitor,
    vault: view,
  }) => {
    await view.getByRole('button', { name: 'New entry' }).click()
    await view.getByLabel('Name', { exact: true }).fill('Library')
    await expect(view.getByRole('status')).toHaveText('Saved')
    await page.route('**/extensions/data/secrets/*', (route) => route.abort())
    await view.getByLabel('Password', { exact: true }).fill('from the laptop')
    await expect(view.getByRole('alert')).toBeVisible()

    const other = await page.context().newPage()
    await other.goto(page.url())
    const otherView = other.frameLocator('iframe[title="Vault"]')
    await otherView.getByRole('button', { name: 'Library' }).click()
    await otherView.getByLabel('Password', { exact: true }).fill('from the phone')
    await expect(otherView.getByRole('status')).toHaveText('Saved')

    await page.bringToFront()
    await page.unrouteAll()
    const stored = page.waitForResponse(
      (response) => /from the laptop/.test(response.request().postData() ?? '') && response.ok(),
    )
    if (isDeleted) {
      await view.getByRole('button', { name: 'Delete' }).click()
      await view.getByRole('button', { name: 'Really delete?' }).click()
      await expect(view.getByRole('alert')).toContainText('second entry')
    } else
      await page
        .getByRole('link', { name: visitor.text('notes'), exact: true })
        .first()
        .click()
    await stored
    await page.goto(other.url())
    await expect(view.getByRole('listitem')).toHaveText([/Library/, /Library/])
  })
}

test('what is typed after the App was updated elsewhere is saved, without a restart', async ({
  page,
  visitor,
  apps,
  vault: view,
}) => {
  await view.getByRole('button', { name: 'New entry' }).click()
  const name = view.getByLabel('Name', { exact: true })
  await name.fill('Lib')
  await expect(view.getByRole('status')).toHaveText('Saved')
  await apps.updateSample('vault')
  await name.press('End')
  await name.pressSequentially('rary')
  await expect(view.getByRole('status')).toHaveText('Saved')
  // As when people come back to the tab.
  await page.evaluate(() => void document.dispatchEvent(new Event('visibilitychange', { bubbles: true })))
  await expect(page.getByText(visitor.text('marketplace-updated'))).toBeVisible()
  await visitor.button('restart').click()
  await expect(view.getByRole('button', { name: 'Library' })).toBeVisible()
})
