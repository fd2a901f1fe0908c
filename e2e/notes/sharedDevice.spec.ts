import type { Page } from '@playwright/test'
import { expect, newAccount, test } from '../accounts/journey.ts'
import { type Account, nameOf, Visitor } from '../accounts/Visitor.ts'
import { openBlog, publish } from '../publishing/blogging.ts'
import { placesOf } from './placesOf.ts'
import { askElsewhere, noteStore, writeElsewhere } from './writing.ts'

const written = /garden|thought|rose|train/

async function signInBeside(page: Page, next: Account) {
  const other = new Visitor(await page.context().newPage(), 'en')
  await other.arrive()
  await other.signIn(next.email, next.password)
  await expect(other.userMenu(nameOf(next))).toBeVisible()
}

test.use({
  // The menu with "Log out" asks for the blog's settings and for what Apps add to it, and the sign-out may reach the service
  // first. A comment is refused.
  expectedErrors: [
    /ERR_INTERNET_DISCONNECTED|Background sign-out failed|rose\.png|401 .*(?:appContribution|blog)\./,
  ],
})

test('who signs in next finds nothing of the former user, who finds it all again', async ({
  page,
  context,
  visitor,
  account,
}) => {
  const next = newAccount()
  await visitor.register(next)
  await visitor.register(account)
  await writeElsewhere(page, 'Buy bread')
  await writeElsewhere(page, 'Plan for the #garden')
  const isReady = visitor.readyToSignOut()
  await page.goto('/', { waitUntil: 'networkidle' })
  await page.getByRole('article').getByText('#garden').click()
  await expect(page.getByRole('article')).toHaveCount(1)
  await page.goBack()
  await expect.poll(() => placesOf(written, context)).toEqual(['database', 'tab'])

  await isReady
  await expect(page.getByRole('region', { name: visitor.text('messages') })).toBeAttached()
  await context.setOffline(true)
  await (await noteStore(page)).evaluate(async (notes) => {
    if (!notes) return
    notes.createContentStorage.save({ content: 'Half a thought' })
    notes.createAttachmentsStorage.push({ name: 'rose.png', path: '/rose.png', type: 'image/png', size: 1 })
    await notes.upsertNote.call({ content: 'Written on the train' })
  })
  await expect(visitor.message('saved-offline')).toBeVisible()
  await visitor.signOut()
  await visitor.button('log-out-anyway').click()
  await context.setOffline(false)
  await page.reload()

  await visitor.signIn(next.email, next.password)
  await expect(visitor.userMenu(nameOf(next))).toBeVisible()
  await expect(page.getByText(visitor.text('no-data-here-well-then-time-to-write-a-note'))).toBeVisible()
  expect(await placesOf(written, context)).toEqual([
    expect.stringMatching(/^createModeAttachments:/),
    expect.stringMatching(/^offlineNotes:/),
  ])
  expect(await placesOf(/Half a thought/, context)).toEqual([])

  await visitor.signOut()
  await visitor.signIn(account.email, account.password)
  await expect(page.getByText('Plan for the')).toBeVisible()
  await expect(page.getByText('Written on the train')).toBeVisible()
  const files = await (await noteStore(page)).evaluate((notes) => notes?.createAttachmentsStorage.list)
  expect(files).toMatchObject([{ name: 'rose.png' }])
})

test('what a page sends while somebody else signs up waits for its writer', async ({
  page,
  context,
  language,
  visitor,
  account,
}) => {
  const next = newAccount()
  await visitor.register(account)
  await visitor.openToTheEnd()
  const notes = await noteStore(page)

  // Her session expires. His begins on the same page, without a navigation.
  await context.clearCookies()
  const other = new Visitor(await context.newPage(), language)
  await other.arrive()
  await other.signUp(next)
  await expect(other.button('continue-to-quenzo')).toBeVisible()

  await notes.evaluate((notes) => void notes?.upsertNote.call({ content: 'A thought for later' }))
  await expect(visitor.userMenu(nameOf(next))).toBeVisible()
  await expect(page.getByText(visitor.text('no-data-here-well-then-time-to-write-a-note'))).toBeVisible()
  expect(await placesOf(written, context)).toEqual([expect.stringMatching(/^offlineNotes:/)])
})

test('what an owner changes on their blog is not saved in that of who signs in next', async ({
  page,
  context,
  visitor,
  account,
}) => {
  const next = newAccount()
  await visitor.register(next)
  await openBlog(page)
  await visitor.register(account)
  await page.goto(`/@${await openBlog(page)}`)
  await visitor.button('blog-settings').click()
  await visitor.field('short-introduction').fill('A thought for later')
  await signInBeside(page, next)
  await visitor.button('save-and-preview').click()
  await expect(visitor.button('follow')).toBeVisible()
  expect(await askElsewhere(page, 'blog.settings')).toMatchObject({ description: 'Notes from the coast.' })
  expect(await placesOf(written, context)).toEqual([expect.stringMatching(/^messageDrafts:/)])
})

test('a comment is not published in the name of who has signed in in a window beside', async ({
  page,
  context,
  visitor,
  account,
}) => {
  const next = newAccount()
  await visitor.register(next)
  const slug = await openBlog(page)
  const token = await publish(page, 'Low water at noon')
  await visitor.register(account)
  await page.goto(`/@${slug}/n/${token}`)
  await visitor.field('post-comment').fill('A thought for later')
  await signInBeside(page, next)
  await page.getByRole('button', { name: visitor.text('publish'), exact: true }).click()
  await expect(page.getByText(visitor.text('comment-appears-as', { name: nameOf(next) }))).toBeVisible()
  expect(await askElsewhere(page, 'blog.comments.list', { slug, token })).toEqual([])
  expect(await placesOf(written, context)).toEqual(['tab'])
})

test('after a sign-in in another window, people return to the blog that they follow', async ({
  page,
  visitor,
  account,
}) => {
  const next = newAccount()
  await visitor.register(newAccount())
  const slug = await openBlog(page)
  await visitor.register(next)
  await visitor.register(account)
  await page.goto('/')
  await expect(visitor.userMenu(nameOf(account))).toBeVisible()
  await page.goto(`/@${slug}`)
  await expect(visitor.button('follow')).toBeVisible()
  await signInBeside(page, next)
  const refusal = page.waitForResponse(/blog\.follow/)
  await visitor.button('follow').click()
  await refusal
  await page.waitForURL(/signin/)
  await expect(page).toHaveURL(`/@${slug}`)
  await visitor.button('follow').click()
  await expect(visitor.button('followed')).toBeVisible()
})

test('a stranger who signs in in a window beside can follow the blog at once', async ({ page, visitor }) => {
  const next = newAccount()
  await visitor.register(next)
  await visitor.register(newAccount())
  const slug = await openBlog(page)
  await page.context().clearCookies()
  await page.goto(`/@${slug}`)
  await expect(visitor.button('follow')).toBeVisible()
  await signInBeside(page, next)
  await visitor.button('follow').click()
  await expect(visitor.button('followed')).toBeVisible()
})
