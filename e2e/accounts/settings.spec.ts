import { authenticatorCode } from '../../service/testAuthenticator.ts'
import { askElsewhere, callElsewhere } from '../notes/writing.ts'
import { expect, test } from './journey.ts'
import { nameOf, Visitor } from './Visitor.ts'

// The browser logs each refusal, of a wrong password and of an account that is gone, and each lost answer.
test.use({ expectedErrors: [/change-password|sign-in\/email|verify-totp/] })

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/notes', { waitUntil: 'networkidle' })
})

const openTab = async (visitor: Visitor, title: string) => {
  const { page } = visitor
  if (visitor.isOnPhone) {
    await visitor.showSidebar()
    await visitor.button('settings').click()
  } else {
    await visitor.openUserMenu()
    await page.getByRole('menuitem', { name: visitor.text('settings') }).click()
  }
  await page
    .getByRole('dialog')
    .getByRole('button', { name: visitor.text(title), exact: true })
    .click()
}

test('a new account gets its name, picture and user ID, and signs in with that elsewhere', {
  tag: '@phone',
}, async ({ page, visitor, account, browser }) => {
  const userId = nameOf(account).replace(/^\W*/, 'u')
  await openTab(visitor, 'basic-information')
  await visitor.field('nickname').fill('Ann Lee')
  await visitor.field('user-id').fill(`@${userId.toUpperCase()}!`)
  await visitor.button('check-availability').click()
  await expect(page.getByText(visitor.text('username-available'))).toBeVisible()
  await visitor.button('save').click()
  await expect(page.getByText(visitor.text('profile-saved'), { exact: true })).toBeVisible()
  const fake = { name: 'me.png', mimeType: 'image/png', buffer: Buffer.from('no picture') }
  await page.locator('.avatar-row input[type=file]').setInputFiles(fake)
  await expect(page.getByText(visitor.text('not-a-picture'))).toBeVisible()
  await visitor.button('choose-default-avatar').click()
  const fox = page.getByRole('button', { name: `${visitor.text('choose-default-avatar')}: fox`, exact: true })
  await fox.click()
  await expect(fox).toBeHidden()
  await page.keyboard.press('Escape')
  if (visitor.isOnPhone) await page.keyboard.press('Escape')
  await expect(page).toHaveURL(/\/notes$/)
  await visitor.showSidebar()
  await expect(visitor.userMenu('Ann Lee').locator('img')).toHaveAttribute('src', /fox/)

  const elsewhere = new Visitor(await (await browser.newContext({ baseURL: page.url() })).newPage(), 'en')
  await elsewhere.page.goto('/')
  await elsewhere.signIn(userId, account.password)
  await elsewhere.showSidebar()
  await expect(elsewhere.userMenu('Ann Lee')).toBeVisible()
  await elsewhere.page.context().close()
})

test('a user ID that is typed by an input method has each letter once', async ({
  page,
  visitor,
  context,
}) => {
  await openTab(visitor, 'basic-information')
  await visitor.field('user-id').fill('')
  const device = await context.newCDPSession(page)
  for (const text of ['x', 'xiao', 'xiao mei']) {
    await device.send('Input.imeSetComposition', {
      text,
      selectionStart: text.length,
      selectionEnd: text.length,
    })
  }
  await device.send('Input.insertText', { text: 'xiaomei' })
  await expect(visitor.field('user-id')).toHaveValue('xiaomei')
})

test('a changed password signs out everywhere, and ends access tokens whose list has not loaded', async ({
  page,
  visitor,
  account,
  browser,
}) => {
  const elsewhere = new Visitor(await (await browser.newContext({ baseURL: page.url() })).newPage(), 'en')
  await elsewhere.page.goto('/')
  await elsewhere.signIn(account.email, account.password)
  await elsewhere.showSidebar()
  await expect(elsewhere.userMenu(nameOf(account))).toBeVisible()

  await callElsewhere(page, 'agentToken.create', { name: 'Backup', scopes: ['note:read'] })
  await page.route(/agentToken\.list/, () => {})
  await openTab(visitor, 'basic-information')
  await visitor.button('rest-user-password').click()
  const form = page.getByRole('dialog', { name: visitor.text('rest-user-password') })
  const fill = async (key: string, text: string) =>
    form.getByLabel(visitor.text(key), { exact: true }).fill(text)
  await fill('original-password', 'wrong')
  await fill('new-password', 'battery staple')
  await fill('confirm-password', 'battery staple')
  // As some password managers do.
  await form.locator('form').evaluate((element: HTMLFormElement) => element.submit())
  await form.getByRole('button', { name: visitor.text('save') }).click()
  await expect(form.getByRole('alert')).toBeVisible()
  await fill('original-password', account.password)
  await form.getByRole('button', { name: visitor.text('save') }).click()
  await visitor.signIn(account.email, 'battery staple')
  await visitor.showSidebar()
  await expect(visitor.userMenu(nameOf(account))).toBeVisible()
  expect(await askElsewhere(page, 'agentToken.list')).toEqual([])

  await elsewhere.page.goto('/')
  await expect(elsewhere.field('username-or-email')).toBeVisible()
  await elsewhere.page.context().close()
})

test('a second factor guards the sign-in, and a backup code replaces a lost phone', async ({
  page,
  visitor,
  account,
}) => {
  await openTab(visitor, 'basic-information')
  const guard = page.getByRole('switch', { name: visitor.text('two-factor-authentication') })
  await guard.click()
  await visitor.field('password').fill(account.password)
  await visitor.button('continue').click()
  const address = await page.getByText(/^otpauth:/).textContent()
  const [backupCode = ''] = await page
    .getByRole('region', { name: visitor.text('backup-codes') })
    .getByRole('listitem')
    .allTextContents()
  await visitor.field('enter-code-shown-on-authenticator-app').fill(authenticatorCode(address ?? ''))
  await visitor.button('done').click()
  await expect(guard).toBeChecked()

  await visitor.arrive()
  await visitor.signIn(account.email, account.password)
  await visitor.button('use-backup-code').click()
  // As people copy it from paper.
  expect(backupCode).not.toMatch(/[A-Z01ilo]/)
  await visitor.field('backup-code').fill(backupCode.replace('-', ' '))
  await visitor.button('verify').click()
  await openTab(visitor, 'basic-information')
  await guard.click()
  await visitor.field('password').fill(account.password)
  await visitor.button('disable').click()
  await expect(guard).not.toBeChecked()
})

test('a second factor that is on shows as on, though the answer was lost', async ({
  page,
  visitor,
  account,
}) => {
  await openTab(visitor, 'basic-information')
  const guard = page.getByRole('switch', { name: visitor.text('two-factor-authentication') })
  await guard.click()
  await visitor.field('password').fill(account.password)
  await visitor.button('continue').click()
  const address = await page.getByText(/^otpauth:/).textContent()
  await page.route(/verify-totp/, async (route) => {
    await route.fetch()
    await route.abort()
  })
  await visitor.field('enter-code-shown-on-authenticator-app').fill(authenticatorCode(address ?? ''))
  await expect(page.getByRole('alert')).toBeVisible()
  await visitor.button('cancel').click()
  await expect(guard).toBeChecked()
})

test.describe('over a bad connection', () => {
  test.use({ expectedErrors: [/ERR_FAILED|401/] })
  test('a deleted account is gone, but not by a double click', async ({ page, visitor, account }) => {
    await openTab(visitor, 'basic-information')
    await visitor.button('delete-account').click()
    await visitor.button('account-deletion-continue').dblclick()
    await page.route(
      /account\.delete\b/,
      async (route) => {
        await route.fetch()
        await route.abort()
      },
      { times: 1 },
    )
    await page.route(/get-session/, (route) => route.abort(), { times: 1 })
    await visitor.button('delete-account-final-confirm').click()
    await expect(page.getByRole('alert')).toBeVisible()
    // The connection is back.
    await visitor.button('delete-account-final-confirm').click()
    await expect(page).toHaveURL(/signin$/)
    await visitor.signIn(account.email, account.password)
    await expect(visitor.message('user-or-password-error')).toBeVisible()
    await expect(page).toHaveURL(/signin/)
  })
})

test('preferences show at once, and in another browser', async ({ page, visitor }) => {
  await openTab(visitor, 'preference')
  await page.getByRole('slider', { name: visitor.text('font-size') }).focus()
  await page.keyboard.press('ArrowRight')
  await visitor.button('color-blue').click()
  await page.getByRole('button', { name: visitor.text('font-style') }).click()
  await page.getByRole('tab', { name: visitor.text('english-fonts') }).click()
  await page.getByRole('button', { name: 'Roboto' }).click()
  const looks = () =>
    page.evaluate(() => {
      const root = getComputedStyle(document.documentElement)
      const font = getComputedStyle(document.body).fontFamily.split(',')[0]
      return [root.fontSize, root.getPropertyValue('--primary'), font]
    })
  const chosen = ['17px', '#2563eb', 'Roboto']
  await expect.poll(looks).toEqual(chosen)
  await expect(visitor.button('color-blue')).toHaveAttribute('aria-pressed', 'true')
  await page.evaluate(() => localStorage.clear())
  await page.reload()
  await expect.poll(looks).toEqual(chosen)
})

test('a setting is found, changed and left by keyboard alone', async ({ page, visitor }) => {
  await openTab(visitor, 'basic-information')
  await page.keyboard.press('Control+f')
  await page.keyboard.type('font size')
  await page.keyboard.press('Enter')
  const size = page.getByRole('slider', { name: visitor.text('font-size') })
  await expect(async () => {
    await page.keyboard.press('Tab')
    await expect(size).toBeFocused({ timeout: 100 })
  }).toPass({ intervals: [50] })
  await page.keyboard.press('ArrowRight')
  await expect(size).toHaveValue('17')
  await page.keyboard.press('Escape')
  await expect(page).toHaveURL(/notes$/)
})

test('Back leads from each tab to the page below, and no further', { tag: '@phone-only' }, async ({
  page,
  visitor,
}) => {
  await page.goto('/trash', { waitUntil: 'networkidle' })
  await openTab(visitor, 'preference')
  await expect(page).toHaveURL(/tab=prefer/)
  await page.goBack()
  await page
    .getByRole('dialog')
    .getByRole('button', { name: visitor.text('sidebar-customization'), exact: true })
    .click()
  await expect(page).toHaveURL(/tab=sidebar/)
  await page.goBack()
  await expect(page).toHaveURL(/settings$/)
  await page
    .getByRole('dialog')
    .getByRole('button', { name: visitor.text('preference'), exact: true })
    .click()
  await page.getByRole('button', { name: visitor.text('theme'), exact: true }).click()
  await expect(page.getByRole('menu')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('menu')).toBeHidden()
  await expect(page).toHaveURL(/tab=prefer/)
  await page.goBack()
  await page.goBack()
  await expect(page).toHaveURL(/trash$/)
  await page.goBack()
  await expect(page).toHaveURL(/notes$/)
})

test('a turned phone keeps what was typed into the settings', { tag: '@phone-only' }, async ({
  page,
  visitor,
}) => {
  await openTab(visitor, 'basic-information')
  const name = page.getByRole('dialog').getByLabel(visitor.text('nickname'), { exact: true })
  await name.fill('Ada')
  await page.setViewportSize({ width: 844, height: 390 })
  await expect(name).toHaveValue('Ada')
  await page.setViewportSize({ width: 390, height: 844 })
  await expect(name).toHaveValue('Ada')
})

test('the blog can be saved from the end of its long form', { tag: '@phone-only' }, async ({
  page,
  visitor,
}) => {
  await openTab(visitor, 'personal-blog')
  await visitor.button('verify-dns').scrollIntoViewIfNeeded()
  const title = await page.locator('.settings-sheet-head').boundingBox()
  const save = await visitor.button('save-changes').boundingBox()
  if (!title || !save) throw new Error('They are not on the page')
  expect(save.y).toBeGreaterThanOrEqual(title.y + title.height)
})
