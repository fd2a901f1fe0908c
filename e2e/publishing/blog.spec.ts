import type { Route } from '@playwright/test'
import { expect, newAccount, test } from '../accounts/journey.ts'
import { Visitor } from '../accounts/Visitor.ts'
import { Writer } from '../composer/Writer.ts'
import { choose, holdBack } from '../feed/reading.ts'
import { writeElsewhere } from '../notes/writing.ts'
import { openBlog, publish } from './blogging.ts'

test.describe('before the blog is public', () => {
  // The service refuses the first publication.
  test.use({ expectedErrors: [/412/] })

  test('a note is published from its menu, read by a stranger, and taken off the blog there', async ({
    page,
    visitor,
    account,
    browser,
    baseURL,
  }) => {
    await visitor.register(account)
    await writeElsewhere(page, 'The tide took the bucket')
    await page.goto('/', { waitUntil: 'networkidle' })
    const card = page.getByRole('article').filter({ hasText: 'bucket' })
    await choose(visitor, card, 'publish-to-profile')
    await visitor.message('enable-profile-before-publishing').waitFor()
    await visitor.button('open-profile-settings').click()

    await visitor.field('username').fill(account.email.split('@')[0] ?? '')
    await page.getByRole('switch', { name: visitor.text('public-profile') }).click()
    await visitor.button('save-changes').click()
    await expect(visitor.button('saved')).toBeVisible()
    const blog =
      (await page.getByRole('link', { name: visitor.text('preview-profile') }).getAttribute('href')) ?? ''

    await page.goto('/', { waitUntil: 'networkidle' })
    await choose(visitor, card, 'publish-to-profile')
    await visitor.message('published-to-profile').waitFor()

    const reader = await browser.newPage({ baseURL, viewport: page.viewportSize() })
    await reader.goto(blog)
    await reader.getByRole('link', { name: 'The tide took the bucket' }).click()
    await expect(reader).toHaveURL(/\/n\//)
    await expect(reader.getByText('The tide took the bucket')).toBeVisible()
    const address = reader.url()

    await page.goto(blog)
    await visitor.button('remove-from-profile').click()
    await page
      .getByRole('dialog')
      .getByRole('button', { name: visitor.text('remove-from-profile') })
      .click()
    await visitor.message('removed-from-profile').waitFor()
    await expect(page.getByText(visitor.text('no-profile-posts'))).toBeVisible()
    await reader.goto(address)
    await expect(reader.getByText(visitor.text('share-link-invalid-or-disabled'))).toBeVisible()
    await reader.close()
  })
})

test('people who go on while a post is being removed stay in the editor of the next', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  const slug = await openBlog(page)
  const token = await publish(page, '# Green tea', { type: 'NOTE' })
  await publish(page, '# Black tea', { type: 'NOTE' })
  await page.goto(`/@${slug}/n/${token}`)
  await visitor.button('remove-from-profile').click()
  const removal = await holdBack(page, /note\.setProfilePublication/)
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: visitor.text('remove-from-profile') }).click()
  await removal.asked
  await page.keyboard.press('Escape')
  await page.getByRole('link', { name: 'Black tea' }).click()
  await expect(page.getByRole('heading', { name: 'Black tea' })).toBeVisible()
  await visitor.button('edit').click()
  const editor = page.locator('[contenteditable="true"]').first()
  await editor.click()
  removal.release()
  await expect(visitor.message('removed-from-profile')).toBeVisible()
  await page.keyboard.type('with milk')
  await expect(editor).toContainText('with milk')
})

test('over a slow connection, too, a post opens at its head, and Back leads to the place in the one before', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  const slug = await openBlog(page)
  const lines = (tea: string) => Array.from({ length: 60 }, (_, line) => `${tea}, line ${line}`).join('\n\n')
  const title = 'Black tea from the hills '.repeat(8)
  await publish(page, lines('Black'), { type: 'NOTE', title })
  const token = await publish(page, lines('Green'), { type: 'NOTE' })
  await page.goto(`/@${slug}/n/${token}`)
  const next = page.getByRole('link', { name: 'Black tea' })
  await next.waitFor()
  const loading = await holdBack(page, /blog\.post/)
  await next.click()
  await loading.asked
  await expect.poll(() => page.evaluate(() => scrollY)).toBe(0)
  // As long as readers stay in one place before it is kept.
  await page.waitForTimeout(500)
  loading.release()
  await expect(page.getByText('Black, line 0')).toBeVisible()
  expect(await page.evaluate(() => scrollY)).toBe(0)
  await page.goBack()
  await expect(page.getByText('Green, line 59')).toBeInViewport()
})

test('what is written while the last comment or the settings are being saved outlasts a reload', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  const slug = await openBlog(page)
  const token = await publish(page, '# Green tea', { type: 'NOTE' })
  await publish(page, '# Black tea', { type: 'NOTE' })
  await page.goto(`/@${slug}/n/${token}`)
  const comment = visitor.field('post-comment')
  await comment.fill('Two minutes are enough!')
  const commenting = await holdBack(page, /blog\.comments\.create/)
  await visitor.button('publish').click()
  await commenting.asked
  await page.getByRole('link', { name: 'Black tea' }).click()
  await expect(page.getByRole('heading', { name: 'Black tea' })).toBeVisible()
  await page.goBack()
  await expect(comment).toHaveValue('Two minutes are enough!')
  await comment.fill('Which water do you take?')
  const commented = page.waitForResponse(/blog\.comments\.create/)
  commenting.release()
  await commented
  await page.reload()
  await expect(comment).toHaveValue('Which water do you take?')

  await page.goto(`/@${slug}`)
  const introduction = visitor.field('short-introduction')
  await visitor.button('blog-settings').click()
  await introduction.fill('Tea')
  // The service saves them, but the page is closed before the answer.
  const saved = Promise.withResolvers<void>()
  const saving = await holdBack(page, /blog\.update/, (route) => route.fetch().then(() => saved.resolve()))
  await visitor.button('save-and-preview').click()
  await saving.asked
  await page.keyboard.press('Escape')
  await expect(introduction).toBeHidden()
  await visitor.button('blog-settings').click()
  await introduction.fill('Tea and water')
  saving.release()
  await saved.promise
  page.once('dialog', (question) => question.accept())
  await page.reload()
  await visitor.button('blog-settings').click()
  await expect(introduction).toHaveValue('Tea and water')
})

test('people who write on while the settings of their blog are being saved stay in them', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  const slug = await openBlog(page)
  await page.goto(`/@${slug}`)
  await visitor.button('blog-settings').click()
  const introduction = visitor.field('short-introduction')
  await introduction.fill('Tea')
  const saving = await holdBack(page, /blog\.update/)
  await visitor.button('save-and-preview').click()
  await saving.asked
  await introduction.press('End')
  await page.keyboard.type(' and')
  const saved = page.waitForResponse(/blog\.domainStatus/)
  saving.release()
  await saved
  await page.keyboard.type(' what I see from here', { delay: 40 })
  await expect(introduction).toHaveValue('Tea and what I see from here')
  await visitor.button('save-and-preview').click()
  await expect(introduction).toBeHidden()
  await expect(page.locator('.blog-introduction')).toHaveText('Tea and what I see from here')
})

test('readers find a post, sign in on the way, follow the blog and write a comment', async ({
  page,
  visitor,
  account,
  browser,
  baseURL,
  language,
}) => {
  await visitor.register(account)
  const slug = await openBlog(page)
  await publish(page, '# Green tea\n\nSteep it slowly. #tea', { type: 'NOTE' })
  for (const number of [1, 2]) await publish(page, `Rain, day ${number} #weather`)

  const stranger = await browser.newPage({ baseURL, viewport: page.viewportSize() })
  const reader = new Visitor(stranger, language)
  await stranger.goto(`/blog/${slug}`)
  await expect(stranger).toHaveURL(`/@${slug}`)
  await reader.field('search-blog').fill('slowly')
  await reader.field('search-blog').press('Enter')
  await expect(stranger.getByRole('article')).toHaveCount(1)
  await stranger.getByRole('link', { name: reader.text('clear-all') }).click()
  await stranger.getByRole('link', { name: /^weather/ }).click()
  await expect(stranger.getByRole('article')).toHaveCount(2)
  await stranger.goBack()
  await expect(stranger.getByRole('article')).toHaveCount(3)

  await reader.button('follow').click()
  await expect(stranger).toHaveURL(/\/signin\?redirect=/)
  const { email, password } = newAccount()
  await reader.ask('sign-up/email', { name: 'Una', email, password })
  await stranger.reload()
  await expect(stranger).toHaveURL(`/@${slug}`)
  await reader.button('follow').click()
  // Of two presses the last one counts, also if the first takes longer.
  const unfollowing = await holdBack(stranger, /blog\.unfollow/)
  await reader.button('followed').click()
  await unfollowing.asked
  await reader.button('follow').click()
  const answers = [/blog\.follow/, /blog\.unfollow/].map((path) => stranger.waitForResponse(path))
  unfollowing.release()
  await Promise.all(answers)
  await stranger.reload()
  await expect(reader.button('followed')).toBeVisible()

  await stranger.getByRole('link', { name: 'Green tea' }).click()
  await reader.field('post-comment').fill('Two minutes are enough!')
  await stranger.reload()
  await expect(reader.field('post-comment')).toHaveValue('Two minutes are enough!')
  const cookies = await stranger.context().cookies()
  await stranger.context().clearCookies()
  await reader.button('publish').click()
  await stranger.getByRole('link', { name: reader.text('sign-in-to-quenzo') }).click()
  await expect(stranger).toHaveURL(/signin/)
  await stranger.context().addCookies(cookies)
  await stranger.reload()
  await expect(reader.field('post-comment')).toBeFocused()
  const loseAnswer = async (route: Route) => {
    await route.fetch()
    await route.abort()
  }
  await stranger.route(/blog\.comments\.create/, loseAnswer, { times: 2 })
  await reader.button('publish').click()
  await expect(stranger.getByRole('alert')).toBeVisible()
  await stranger.reload()
  await expect(reader.field('post-comment')).toHaveValue('Two minutes are enough!')
  await reader.field('post-comment').fill('Two minutes are enough for me!')
  await reader.button('publish').click()
  await expect(reader.field('post-comment')).toHaveValue('')
  await expect(stranger.locator('.post-comment')).toHaveText(['Two minutes are enough for me!'])

  await page.goto('/all')
  const comments = page.getByRole('link', { name: visitor.text('comments-on-blog') })
  await page.goto((await comments.getAttribute('href')) ?? '')
  await expect(page.locator('.post-comment')).toHaveText(['Two minutes are enough for me!'])
  await visitor.button('delete-comment').click()
  await visitor.button('delete').click()
  await expect(page.locator('.post-comment')).toHaveCount(0)
  await stranger.close()
})

test('a search and the next page lead to their posts on a phone', { tag: '@phone-only' }, async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  const slug = await openBlog(page, { description: 'Notes from the coast. '.repeat(13) })
  for (const number of Array(13).keys()) await publish(page, `# Day ${number}\n\nRain #day${number}`)
  await page.goto(`/@${slug}`)
  const first = page.getByRole('article').first()
  await visitor.field('search-blog').fill('rain')
  await visitor.field('search-blog').press('Enter')
  await expect(page).toHaveURL(/q=rain/)
  await expect(first).toBeInViewport({ ratio: 1 })
  await page.getByRole('link', { name: visitor.text('next-page') }).click()
  await expect(page).toHaveURL(/page=2/)
  await expect(first).toBeInViewport({ ratio: 1 })
})

test('the owner tries a look on the blog, and edits a post where it is read', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  const slug = await openBlog(page)
  await publish(page, '# Boats\n\nThe Marie', { type: 'NOTE' })
  await page.goto(`/@${slug}`)
  const blog = page.locator('.blog-page')
  await visitor.button('blog-settings').click()
  await page.getByRole('button', { name: visitor.text('early-web') }).click()
  await expect(blog).toHaveClass(/share-theme-retro/)
  await page.keyboard.press('Escape')
  const question = page.getByRole('dialog', { name: visitor.text('unsaved-link-changes') })
  await question.getByRole('button', { name: visitor.text('discard') }).click()
  await expect(blog).toHaveClass(/share-theme-paper/)

  await page.getByRole('link', { name: 'Boats' }).click()
  await visitor.button('edit').click()
  const text = page.locator('[data-slate-editor]')
  await expect(text).toBeFocused()
  await page.keyboard.press('Control+End')
  await page.keyboard.type(' and the Hope')
  await page.keyboard.press('Escape')
  const post = page.locator('[data-public-share-content]')
  const mark = page.getByText(visitor.text('unsent-words'))
  await expect(mark).toBeVisible()
  await page.reload()
  await expect(mark).toBeVisible()
  await expect(post).not.toContainText('the Hope')
  await visitor.button('edit').click()
  await expect(text).toBeFocused()
  await page.keyboard.press('Control+Enter')
  await expect(post).toContainText('The Marie and the Hope')
  await expect(mark).toHaveCount(0)
})

test.describe('when the session has ended', () => {
  test.use({ expectedErrors: [/401|Unauthorized/] })

  test('words for a post wait until their writer has signed in again', async ({ page, visitor, account }) => {
    await visitor.register(account)
    const slug = await openBlog(page)
    const token = await publish(page, 'The Marie')
    await page.goto(`/@${slug}/n/${token}`)
    await visitor.button('edit').click()
    await page.locator('[data-slate-editor]').getByText('The Marie').click()
    await page.keyboard.press('End')
    await page.keyboard.type(' and the Hope')
    await page.context().clearCookies()
    await page.keyboard.press('Control+Enter')
    await visitor.signIn(account.email, account.password)
    await expect(page).toHaveURL(`/@${slug}/n/${token}`)
    await expect(page.getByText(visitor.text('unsent-words'))).toBeVisible()
  })

  test('settings of a blog wait until its owner has signed in again', async ({ page, visitor, account }) => {
    await visitor.register(account)
    const slug = await openBlog(page)
    await page.goto(`/@${slug}`)
    await visitor.button('blog-settings').click()
    await visitor.field('short-introduction').fill('Tea')
    await page.context().clearCookies()
    await visitor.button('save-and-preview').click()
    await visitor.signIn(account.email, account.password)
    await expect(page).toHaveURL(`/@${slug}`)
    await visitor.button('blog-settings').click()
    await expect(visitor.field('short-introduction')).toHaveValue('Tea')
  })
})

test('reading an own post leaves a begun note to the composer of the next tab', async ({
  page,
  visitor,
  account,
  context,
}) => {
  await visitor.register(account)
  const slug = await openBlog(page)
  const token = await publish(page, 'The tide')
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.write('Beans')
  await expect.poll(() => writer.storedText()).toContain('Beans')
  const blog = await context.newPage()
  await page.close()
  await blog.goto(`/@${slug}/n/${token}`, { waitUntil: 'networkidle' })
  const next = new Writer(new Visitor(await context.newPage(), 'en'))
  await next.page.goto('/')
  await expect(next.text).toHaveText('Beans')
})
