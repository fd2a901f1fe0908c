import type { Route } from '@playwright/test'
import { setAdministrator } from '../../service/accounts/administrators.ts'
import { openDatabase } from '../../service/database/openDatabase.ts'
import { choose, holdBack } from '../feed/reading.ts'
import { askElsewhere, callElsewhere, writeElsewhere } from '../notes/writing.ts'
import { openBlog } from '../publishing/blogging.ts'
import { expect, test } from './journey.ts'
import { nameOf } from './Visitor.ts'

test.beforeEach(({ visitor, account }) => visitor.register(account))

test('blog settings change only what was edited, and keep what is typed while they are saved', async ({
  page,
  visitor,
}) => {
  const username = await openBlog(page)
  await page.goto('/settings?tab=blog')
  const introduction = visitor.field('short-introduction')
  const isPublic = page.getByRole('switch', { name: visitor.text('public-profile') })
  await introduction.fill('Low water')
  await openBlog(page, { username, enabled: false })

  const saving = await holdBack(page, /blog\.update/)
  await visitor.button('save-changes').click()
  await saving.asked
  await introduction.pressSequentially(' at noon')
  saving.release()
  await expect(page.getByText(visitor.text('profile-not-public'))).toBeVisible()
  await expect(isPublic).not.toBeChecked()
  await expect(introduction).toHaveValue('Low water at noon')
  expect(await askElsewhere(page, 'blog.settings')).toMatchObject({
    enabled: false,
    description: 'Low water',
  })

  await isPublic.click()
  await expect(page.getByText(visitor.text('profile-not-public'))).toBeVisible()
  await expect(page.getByText(visitor.text('blog-on-returns-posts'))).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('dialog', { name: visitor.text('unsaved-link-changes') })).toBeVisible()
  // Only its buttons discard something.
  await page.keyboard.press('Escape')
  await page
    .getByRole('dialog', { name: visitor.text('unsaved-link-changes') })
    .getByRole('button', { name: visitor.text('save-changes') })
    .click()
  await expect
    .poll(() => askElsewhere(page, 'blog.settings'))
    .toMatchObject({ enabled: true, description: 'Low water at noon' })
})

test('a link keeps the password that it got elsewhere, and stays withdrawn', async ({ page, visitor }) => {
  const id = await writeElsewhere(page, 'Low water at noon')
  await callElsewhere(page, 'note.shareNote', { id, isCancel: false })
  await page.goto('/', { waitUntil: 'networkidle' })
  await choose(visitor, page.getByRole('article'), 'share')
  const dialog = page.getByRole('dialog', { name: visitor.text('share') })
  const author = dialog.getByRole('switch', { name: visitor.text('show-author') })
  await author.click()
  await callElsewhere(page, 'note.shareNote', { id, isCancel: false, password: '123456' })
  await visitor.button('save-changes').click()
  await expect(visitor.field('set-access-password')).toHaveValue('123456')
  expect(await askElsewhere(page, 'note.get', { id })).toMatchObject({
    sharePassword: '123456',
    shareShowAuthor: false,
  })

  await author.click()
  await callElsewhere(page, 'note.shareNote', { id, isCancel: true })
  await visitor.button('save-changes').click()
  await expect(visitor.message('link-withdrawn-elsewhere')).toBeVisible()
  await expect(visitor.button('create-share')).toBeVisible()
  expect(await askElsewhere(page, 'note.get', { id })).toMatchObject({ isShare: false })
})

test('a new name leaves the user ID that was chosen elsewhere', async ({ page, visitor, account }) => {
  const [before, after] = ['a', 'b'].map((letter) => `${letter}${nameOf(account)}`)
  await callElsewhere(page, 'account.updateProfile', { name: 'Ann', username: before })
  await page.goto('/settings?tab=basic')
  await expect(visitor.field('user-id')).toHaveValue(before ?? '')
  await callElsewhere(page, 'account.updateProfile', { name: 'Ann', username: after })
  await visitor.field('nickname').fill('Ann Lee')
  await visitor.button('save').click()
  await expect(visitor.field('user-id')).toHaveValue(after ?? '')
  expect(await askElsewhere(page, 'account.profile')).toEqual({ name: 'Ann Lee', username: after })
})

test('a name that is typed while the last one is being saved stays, and is not said to be saved', async ({
  page,
  visitor,
  account,
}) => {
  await page.goto('/settings?tab=basic')
  await visitor.field('user-id').fill(`a${nameOf(account)}`)
  await visitor.field('nickname').fill('Ann')
  const saving = await holdBack(page, /account\.updateProfile/)
  await visitor.button('save').click()
  await saving.asked
  await visitor.field('nickname').fill('Ann Lee')
  saving.release()
  await expect(visitor.button('save')).toBeEnabled()
  await expect(visitor.field('nickname')).toHaveValue('Ann Lee')
  await expect(page.getByText(visitor.text('profile-saved'), { exact: true })).toBeHidden()
  await visitor.button('save').click()
  await expect(page.getByText(visitor.text('profile-saved'), { exact: true })).toBeVisible()
})

test('a renamed token keeps its end, and the rights that are left to it elsewhere', async ({
  page,
  visitor,
}) => {
  const expiresAt = '2026-01-01T00:00:00.000Z'
  const token = { name: 'Backup', scopes: ['note:read', 'note:write'], expiresAt }
  await callElsewhere(page, 'agentToken.create', token)
  const [{ id }] = await askElsewhere(page, 'agentToken.list')
  await page.goto('/settings?tab=tokens')
  await visitor.button('edit-token').click()
  const form = page.getByRole('dialog', { name: visitor.text('edit-token') })
  await form.getByLabel(visitor.text('token-name')).fill('Nightly backup')
  const scopes = ['note:read']
  await callElsewhere(page, 'agentToken.update', { ...token, id, scopes })
  await visitor.button('save').click()
  await expect(visitor.message('token-updated')).toBeVisible()
  const renamed = { name: 'Nightly backup', scopes, expiresAt }
  expect(await askElsewhere(page, 'agentToken.list')).toMatchObject([renamed])
})

test.describe('of administrators', () => {
  test.use({ expectedErrors: [/config\.set|workspace\.deleteUser/] })
  test.beforeEach(async ({ account, service }) => {
    const database = openDatabase(service.dataFolder)
    await setAdministrator(database, account.email, true)
    await database.destroy()
  })

  test('a provider that was added elsewhere stays', async ({ page, visitor }) => {
    const provider = { id: 'house', name: 'The house', clientId: 'a', clientSecret: 'secret' }
    const store = (...value: object[]) => callElsewhere(page, 'config.set', { key: 'oauth2Providers', value })
    await store(provider)
    await page.goto('/settings?tab=sso')
    await visitor.button('edit').click()
    await visitor.field('provider-name').fill('Our house')
    const other = { ...provider, id: 'garden', name: 'The garden' }
    await store({ ...provider, clientSecret: 'new secret' }, other)
    await visitor.button('save').click()
    await expect(page.getByRole('cell', { name: 'Our house' })).toBeVisible()
    expect((await askElsewhere(page, 'config.get')).oauth2Providers).toEqual([
      { ...provider, name: 'Our house', clientSecret: 'new secret' },
      other,
    ])
    await store()
  })

  test('an account that gets a new name keeps the username that it got elsewhere', async ({
    page,
    visitor,
  }) => {
    const [before, after] = ['a', 'b'].map((letter) => `${letter}${Date.now()}`)
    await callElsewhere(page, 'workspace.saveUser', {
      name: before,
      nickname: 'Ben',
      password: 'correct horse',
    })
    const users = await askElsewhere(page, 'workspace.users')
    const { id } = users.find(({ name }: { name: string }) => name === before)
    await page.goto('/settings?tab=user')
    await page
      .getByRole('row', { name: before })
      .getByRole('button', { name: visitor.text('edit-user') })
      .click()
    await visitor.field('nickname').fill('Benjamin')
    await callElsewhere(page, 'workspace.saveUser', { id, name: after, nickname: 'Ben', password: '' })
    await visitor.button('save').click()
    await expect(page.getByRole('row', { name: after })).toContainText('Benjamin')
  })

  test('a deleted account leaves the list, although the answer was lost', async ({ page, visitor }) => {
    const name = `u${Date.now()}`
    await callElsewhere(page, 'workspace.saveUser', { name, nickname: 'Ben', password: 'correct horse' })
    await page.goto('/settings?tab=user')
    const row = page.getByRole('row', { name })
    const loseAnswer = async (route: Route) => {
      await route.fetch()
      await route.abort()
    }
    await page.route(/workspace\.deleteUser/, loseAnswer, { times: 1 })
    await row.getByRole('button', { name: visitor.text('delete') }).click()
    await visitor.button('confrim').click()
    await expect(visitor.message('delete-success')).toBeVisible()
    await expect(row).toHaveCount(0)
  })

  test('a refused text stays in its field', async ({ page, visitor }) => {
    await page.goto('/settings?tab=basic')
    const webhook = page.getByLabel('Webhook', { exact: true })
    await page.route(/config\.set/, (route) => route.abort(), { times: 2 })
    await webhook.fill('https://hooks.example/notes')
    await webhook.blur()
    await expect(visitor.message('service-not-reached')).toBeVisible()
    await expect(webhook).toHaveValue('https://hooks.example/notes')
  })
})
