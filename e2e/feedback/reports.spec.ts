import { newestReports } from '../../service/feedback/bugReports.ts'
import { expect, test } from '../accounts/journey.ts'
import { holdBack, holdBackToLose } from '../feed/reading.ts'

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/')
  await visitor.showSidebar()
  await visitor.button('report-a-problem').click()
})

test.describe('with a broken connection', () => {
  test.use({ expectedErrors: [/bugReport/] })

  test('a problem is reported, at the second attempt', async ({ page, visitor, account, service }) => {
    const entry = page.getByRole('menuitem', { name: visitor.text('report-a-problem') })
    await entry.click()
    const dialog = page.getByRole('dialog', { name: visitor.text('report-a-problem') })
    await page.evaluate(() => console.warn('No beans'))
    await page.route(/bugReport/, (route) => route.abort(), { times: 2 })
    await dialog.getByRole('textbox').fill('The')
    await page.keyboard.press('Escape')
    await visitor.button('report-a-problem').click()
    await entry.click()
    await expect(dialog.getByRole('textbox')).toBeFocused()
    await page.keyboard.type(' beans')
    // The search would open behind the report, and take the letters.
    await page.keyboard.press('ControlOrMeta+k')
    await page.keyboard.type(' are gone')
    await dialog.getByRole('button', { name: visitor.text('send-feedback') }).click()
    await expect(dialog.getByRole('alert')).toHaveText(visitor.text('send-failed-retry'))
    await dialog.getByRole('button', { name: visitor.text('send-feedback') }).click()
    await expect(dialog.getByText(visitor.text('bug-report-received'))).toBeVisible()

    const report = newestReports(service.dataFolder, 50).find(({ email }) => email === account.email)
    expect(report).toMatchObject({ message: 'The beans are gone', url: '/' })
    expect(report?.logs).toContainEqual(expect.objectContaining({ level: 'warn', message: 'No beans' }))
  })

  test('a report that fails after its form was closed says so', async ({ page, visitor }) => {
    await page.getByRole('menuitem', { name: visitor.text('report-a-problem') }).click()
    const dialog = page.getByRole('dialog', { name: visitor.text('report-a-problem') })
    await dialog.getByRole('textbox').fill('The beans are gone')
    const sending = await holdBackToLose(page, /bugReport/)
    await dialog.getByRole('button', { name: visitor.text('send-feedback') }).click()
    await sending.asked
    await page.keyboard.press('Escape')
    await expect(dialog).toBeHidden()
    sending.release()
    await expect(visitor.message('send-failed-retry')).toBeVisible()
  })

  test('a translation that fails after its form was closed is still there', async ({ page, visitor }) => {
    const entry = page.getByRole('menuitem', { name: visitor.text('report-a-translation-error') })
    await entry.click()
    await visitor.openUserMenu()
    await visitor.button('select-text').click()
    await page.getByRole('menuitem', { name: visitor.text('logout') }).click()
    const dialog = page.getByRole('dialog', { name: visitor.text('translation-feedback-title') })
    await dialog.getByRole('textbox').fill('Leave')
    const sending = await holdBackToLose(page, /bugReport/)
    await dialog.getByRole('button', { name: visitor.text('send-feedback') }).click()
    await sending.asked
    await page.keyboard.press('Escape')
    await expect(dialog).toBeHidden()
    sending.release()
    await visitor.message('send-failed-retry').waitFor()
    await page.keyboard.press('Escape')
    await visitor.button('report-a-problem').click()
    await entry.click()
    await expect(dialog.getByRole('textbox')).toHaveValue('Leave')
  })
})

test('a text in an open dialog is picked, and a better one sent', async ({
  page,
  visitor,
  account,
  service,
}) => {
  await page.getByRole('menuitem', { name: visitor.text('report-a-translation-error') }).click()
  await page.goto('/settings?tab=about')
  await visitor.button('select-text').click()
  const link = page.getByRole('link', { name: visitor.text('view-licenses') })
  await link.click()
  const dialog = page.getByRole('dialog', { name: visitor.text('translation-feedback-title') })
  await expect(dialog.getByText(visitor.text('view-licenses'), { exact: true })).toBeVisible()
  await dialog.getByRole('textbox').fill('See them')
  await dialog.getByRole('button', { name: visitor.text('send-feedback') }).click()
  await expect(dialog.getByText(visitor.text('translation-feedback-received'))).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(dialog).toBeHidden()
  await expect(link).toBeVisible()
  // The click did not reach the link, which opens a window.
  expect(page.context().pages()).toHaveLength(1)

  const report = newestReports(service.dataFolder, 50).find(({ email }) => email === account.email)
  expect(report?.message).toContain('Translation key: view-licenses')
  expect(report?.message).toMatch(/Suggested translation:\nSee them$/)
})

test('a menu stays open while one of its texts is picked, and a closed form keeps the words', async ({
  page,
  visitor,
}) => {
  await page.getByRole('menuitem', { name: visitor.text('report-a-translation-error') }).click()
  await visitor.openUserMenu()
  await visitor.button('select-text').click()
  await page.getByRole('menuitem', { name: visitor.text('logout') }).click()
  const dialog = page.getByRole('dialog', { name: visitor.text('translation-feedback-title') })
  await dialog.getByRole('textbox').fill('Leave')
  await page.keyboard.press('Escape')
  await expect(dialog).toBeHidden()
  await page.reload()
  await visitor.button('report-a-problem').click()
  await page.getByRole('menuitem', { name: visitor.text('report-a-translation-error') }).click()
  await expect(dialog.getByText(visitor.text('logout'), { exact: true })).toBeVisible()
  await expect(dialog.getByRole('textbox')).toHaveValue('Leave')
  await visitor.button('select-another-text').click()
  await page.reload()
  await expect(visitor.button('select-text')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(visitor.button('select-text')).toBeHidden()
})

test('a turned phone keeps the report that is being written, and so does a reload', {
  tag: '@phone-only',
}, async ({ page, visitor }) => {
  await page.getByRole('menuitem', { name: visitor.text('report-a-problem') }).click()
  const field = page.getByRole('dialog', { name: visitor.text('report-a-problem') }).getByRole('textbox')
  await field.fill('The beans')
  await page.setViewportSize({ width: 844, height: 390 })
  await expect(field).toHaveValue('The beans')
  await page.goBack()
  await expect(field).toBeHidden()
  await page.reload()
  await visitor.button('report-a-problem').click()
  await page.getByRole('menuitem', { name: visitor.text('report-a-problem') }).click()
  await expect(field).toHaveValue('The beans')
  // Once it has arrived, the next sidebar's field would empty without a reason.
  const sending = await holdBack(page, /bugReport\.create/)
  await visitor.button('send-feedback').click()
  await sending.asked
  await page.setViewportSize({ width: 390, height: 844 })
  await expect(field).toHaveValue('The beans')
  sending.release()
  await expect(visitor.message('bug-report-received')).toBeVisible()
  await expect(field).toHaveValue('')
})
