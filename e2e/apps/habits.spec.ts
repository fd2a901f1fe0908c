import { readFileSync } from 'node:fs'
import { expect, inEachLanguage } from '../accounts/journey.ts'
import { test } from './appOwner.ts'

// The browser logs what is refused after the uninstallation.
test.use({
  expectedErrors: [/frame-ancestors|appContribution.prepare|extensions.data|app-runtime|ERR_INTERNET/],
})

inEachLanguage(() => {
  test('habits are kept in an App, until it is uninstalled @phone', async ({
    page,
    visitor,
    account,
    apps,
    language,
  }) => {
    const locale = language === 'zh' ? 'zh-CN' : language
    const texts = JSON.parse(readFileSync(`samples/habits/locales/${locale}.json`, 'utf8'))
    const button = (key: string) => page.getByRole('button', { name: texts[key], exact: true })
    // Both themes, one in each language. The sandbox has no storage.
    await page.addInitScript(
      (theme) => {
        if (window.origin !== 'null') localStorage.setItem('userTheme', theme)
      },
      language === 'en' ? 'light' : 'dark',
    )
    await visitor.register(account)
    const { installationId } = await apps.installSample('habits')

    await page.goto('/apps/run/cloud.quenzo.habits/habits')
    await page.getByRole('textbox', { name: texts.new }).fill('Water the beans')
    await button('add').click()
    await expect(page.getByRole('heading', { name: 'Water the beans' })).toBeVisible()
    await expect(page.getByRole('textbox', { name: texts.new })).toHaveValue('')
    await button('mark').click()
    await expect(button('done')).toBeVisible()

    await button('details').click()
    await page.getByRole('textbox', { name: texts.name }).fill('Water the peas')
    await page.getByRole('combobox', { name: texts.goal }).selectOption('3')
    await button('back').click()
    await expect(page.getByText(/3/).first()).toBeVisible()

    // Changes are saved a fifth of a second later.
    await page.waitForLoadState('networkidle')
    await page.reload()
    await expect(page.getByRole('heading', { name: 'Water the peas' })).toBeVisible()
    await expect(button('done')).toBeVisible()
    const width = await page.evaluate(() => document.documentElement.scrollWidth - window.innerWidth)
    expect(width).toBeLessThanOrEqual(0)

    await apps.uninstall(installationId)
    await button('done').click()
    // The App itself says it when the change has left the page just before.
    const failed = new RegExp(`^(${texts.failed}|${visitor.text('operation-failed')})$`)
    await expect(page.getByText(failed).first()).toBeVisible()
    await page.reload()
    await expect(page.getByRole('alert')).toHaveText(visitor.text('operation-failed'))
    await expect(visitor.button('retry')).toBeVisible()
  })
})

test('a habit that is renamed keeps its new name, however soon people leave and come back', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.installSample('habits')
  await page.goto('/apps/run/cloud.quenzo.habits/habits')
  await page.getByRole('textbox', { name: 'New habit' }).fill('Read')
  await page.keyboard.press('Enter')
  await page.keyboard.type('Walk')
  await expect(page.getByRole('textbox', { name: 'New habit' })).toHaveValue('Walk')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('heading', { name: 'Walk' })).toBeVisible()
  await page.getByRole('button', { name: 'Details' }).first().click()
  const name = page.getByRole('textbox', { name: 'Name' })
  await page.route('**/extensions/data/entities/*', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1000))
    await route.continue()
  })
  await name.press('End')
  await page.keyboard.type('ing the dog')
  await page
    .getByRole('link', { name: visitor.text('notes'), exact: true })
    .first()
    .click()
  await expect(name).toBeHidden()
  await page.goBack()
  await expect(page.getByRole('heading', { name: 'Walking the dog' })).toBeVisible()
})

test('so it does on a slow connection', async ({ page, visitor, account, apps }) => {
  await visitor.register(account)
  await apps.installSample('habits')
  await page.goto('/apps/run/cloud.quenzo.habits/habits')
  await page.getByRole('textbox', { name: 'New habit' }).fill('Walk')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Details' }).click()
  const name = page.getByRole('textbox', { name: 'Name' })
  const slow = /extensions\/data|appContribution\.prepare/
  await page.route(slow, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 2000))
    await route.continue()
  })
  await name.press('End')
  await page.keyboard.type('ing the dog', { delay: 50 })
  // A reload asks first.
  const question = page.waitForEvent('dialog')
  await page.evaluate(() => setTimeout(() => location.reload()))
  await (await question).dismiss()
  await page
    .getByRole('link', { name: visitor.text('notes'), exact: true })
    .first()
    .click()
  await page.waitForRequest((request) => /the dog/.test(request.postData() ?? ''))
  await page.unrouteAll({ behavior: 'wait' })
  await page.goBack()
  await expect(page.getByRole('heading', { name: 'Walking the dog' })).toBeVisible()
})

test('what people mark without a connection is saved once it is back, also if they have left the App and updated it elsewhere', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.installSample('habits')
  await page.goto('/apps/run/cloud.quenzo.habits/habits')
  await page.getByRole('textbox', { name: 'New habit' }).fill('Walk')
  await page.keyboard.press('Enter')
  const mark = page.getByRole('button', { name: 'Mark as done' })
  await expect(mark).toBeVisible()
  await page.context().setOffline(true)
  await mark.click()
  await expect(page.getByText('That did not work')).toBeVisible()
  await page
    .getByRole('link', { name: visitor.text('notes'), exact: true })
    .first()
    .click()
  // Longer than an idle App goes on.
  await page.waitForTimeout(2000)
  await apps.updateSample('habits')
  const saved = page.waitForResponse((response) => response.request().method() === 'PATCH' && response.ok())
  await page.context().setOffline(false)
  await saved
  await page.goBack()
  await expect(page.getByRole('button', { name: 'Done today' })).toBeVisible()
})

test('what people mark while the service restarts is saved afterwards, also if they have left the App', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.installSample('habits')
  await page.goto('/apps/run/cloud.quenzo.habits/habits')
  await page.getByRole('textbox', { name: 'New habit' }).fill('Walk')
  await page.keyboard.press('Enter')
  const mark = page.getByRole('button', { name: 'Mark as done' })
  await expect(mark).toBeVisible()
  await page.route(/extensions\/data|appContribution\.prepare/, (route) => route.fulfill({ status: 502 }))
  await mark.click()
  await page
    .getByRole('link', { name: visitor.text('notes'), exact: true })
    .first()
    .click()
  // Longer than an idle App goes on.
  await page.waitForTimeout(5000)
  const saved = page.waitForResponse((response) => response.request().method() === 'PATCH' && response.ok())
  await page.unrouteAll()
  await saved
})

test('an App runs on if the service fails to say whether it still may', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.installSample('habits')
  await page.goto('/apps/run/cloud.quenzo.habits/habits')
  const name = page.getByRole('textbox', { name: 'New habit' })
  await name.fill('Walk')
  const error = { message: 'It failed', code: -32603, data: { code: 'INTERNAL_SERVER_ERROR' } }
  await page.route('**/trpc/appContribution.prepare*', (route) =>
    route.fulfill({ status: 500, json: [{ error: { json: error } }] }),
  )
  // The page relies on the last answer for a second.
  await page.waitForTimeout(1000)
  await name.press('Enter')
  await expect(page.getByRole('heading', { name: 'Walk' })).toBeVisible()
})

test('a habit that is added again, as its answer was lost, is there once', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.installSample('habits')
  await page.goto('/apps/run/cloud.quenzo.habits/habits')
  const name = page.getByRole('textbox', { name: 'New habit' })
  const add = page.getByRole('button', { name: 'Add', exact: true })
  await page.route('**/extensions/data/entities', async (route) => {
    await route.fetch()
    await route.abort()
  })
  await name.fill('Walk')
  await add.click()
  await expect(page.getByText('That did not work')).toBeVisible()
  await page.unrouteAll()
  await expect(name).toHaveValue('')
  await expect(page.getByRole('heading', { name: 'Walk' })).toHaveCount(1)
})

test('habits that are added in quick succession on a slow connection are all there', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.installSample('habits')
  await page.goto('/apps/run/cloud.quenzo.habits/habits')
  const name = page.getByRole('textbox', { name: 'New habit' })
  const add = page.getByRole('button', { name: 'Add', exact: true })
  let answer = () => {}
  const slowly = new Promise<void>((resolve) => {
    answer = resolve
  })
  await page.route('**/extensions/data/entities', async (route) => {
    await slowly
    await route.continue()
  })
  for (const habit of ['Walk', 'Read']) {
    await name.fill(habit)
    await add.click()
    await expect(name).toHaveValue('')
  }
  await name.fill('Sing')
  answer()
  await expect(page.getByRole('heading', { level: 2 })).toHaveText(['Read', 'Walk'])
  await expect(name).toHaveValue('Sing')
})

test('an update leaves what people are typing, until they restart the App', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.installSample('habits')
  await page.goto('/apps/run/cloud.quenzo.habits/habits')
  const field = page.getByRole('textbox', { name: 'New habit' })
  await field.fill('Wal')
  await apps.updateSample('habits')
  // As when people come back to the tab.
  await page.evaluate(() => void document.dispatchEvent(new Event('visibilitychange', { bubbles: true })))
  const updated = page.getByText(visitor.text('app-was-updated'))
  await expect(updated).toBeVisible()
  await field.press('End')
  await page.keyboard.type('k')
  await expect(field).toHaveValue('Walk')
  await visitor.button('restart').click()
  await expect(field).toHaveValue('')
  await expect(updated).toBeHidden()
})
