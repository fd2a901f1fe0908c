import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { picture } from '../composer/picture.ts'
import { choose, holdBack } from '../feed/reading.ts'
import { callElsewhere, changeElsewhere, readElsewhere, writeElsewhere } from './writing.ts'

test.use({ expectedErrors: [/status of (404|413)/] })

test.beforeEach(({ visitor, account }) => visitor.register(account))

test('a note is discussed below its card', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Sow the beans')
  await page.goto('/', { waitUntil: 'networkidle' })
  const card = page.getByRole('article')
  await choose(visitor, card, 'comment')
  const form = card.getByRole('textbox', { name: visitor.text('comment') })
  await form.fill('These?')
  await expect(page.getByRole('menu')).toBeHidden()
  await expect(form).toBeFocused()
  await card.locator('input[type=file]').setInputFiles(picture('beans.png'))
  await expect(form).toHaveValue(/^These\?\n\n!\[/)
  await form.press('Control+Enter')
  await expect(card.locator('.comment img').last()).toBeVisible()

  const reply = card.getByRole('button', { name: visitor.text('reply'), exact: true })
  await reply.click()
  await expect(form).toBeFocused()
  await form.fill('Yes, those')
  await form.press('Control+Enter')
  const count = card.getByRole('button', { name: `${visitor.text('comments')} (2)` })
  await expect(count).toBeVisible()
  await page.reload()
  await count.click()
  await reply.first().click()
  // The answer stays, and begins the discussion now.
  await card
    .getByRole('button', { name: visitor.text('delete'), exact: true })
    .first()
    .click()
  await expect(card.getByRole('button', { name: `${visitor.text('comments')} (1)` })).toBeVisible()
  await expect(card.getByText('Yes, those')).toBeVisible()
  await form.fill('No answer to what is gone')
  await form.press('Control+Enter')
  await expect(count).toBeVisible()
  await visitor.button('undo').dblclick()
  await expect(card.getByText('These?')).toHaveCount(1)
  await expect(visitor.button('undo')).toBeHidden()
  await expect(card.getByRole('button', { name: `${visitor.text('comments')} (3)` })).toBeVisible()
})

test('a Chinese word that is being typed when the comment before it arrives is written once', async ({
  page,
  visitor,
  context,
}) => {
  await writeElsewhere(page, 'Sow the beans')
  await page.goto('/', { waitUntil: 'networkidle' })
  const card = page.getByRole('article')
  await choose(visitor, card, 'comment')
  const form = card.getByRole('textbox', { name: visitor.text('comment') })
  await form.fill('Which?')
  const sending = await holdBack(page, /comment\.create/)
  await form.press('Control+Enter')
  await sending.asked
  const device = await context.newCDPSession(page)
  const compose = (text: string) =>
    device.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
  await compose('ni')
  sending.release()
  await expect(card.locator('.comment')).toHaveText([/Which/])
  await compose('nihao')
  await device.send('Input.insertText', { text: '你好' })
  await expect(form).toHaveValue('你好')
})

test('a picture is added to what was written meanwhile, also beside one that is refused', async ({
  page,
  visitor,
}) => {
  await writeElsewhere(page, 'Sow the beans')
  await page.goto('/', { waitUntil: 'networkidle' })
  const card = page.getByRole('article')
  await choose(visitor, card, 'comment')
  const form = card.getByRole('textbox', { name: visitor.text('comment') })
  const uploading = await holdBack(page, /file\/upload/, (route) => route.fulfill({ status: 413 }))
  await card.locator('input[type=file]').setInputFiles([picture('rain.png'), picture('beans.png')])
  await uploading.asked
  await choose(visitor, card, 'comment')
  await expect(form).toBeHidden()
  await choose(visitor, card, 'comment')
  await form.fill('These ')
  uploading.release()
  // Both are on their way at once: either of them may be the refused one.
  await expect(form).toHaveValue(/^These \n\n!\[(rain|beans)\.png\]\(\S+\)$/)
  await page.keyboard.type('here?')
  await expect(form).toHaveValue(/^These here\?\n\n!/)
})

test('an answer that is begun while another comment is on its way stays an answer', async ({
  page,
  visitor,
}) => {
  const noteId = await writeElsewhere(page, 'Sow the beans')
  await callElsewhere(page, 'comment.createThread', { noteId, scope: 'NOTE', content: 'Which?' })
  await page.goto('/', { waitUntil: 'networkidle' })
  const card = page.getByRole('article')
  let arrival = Promise.withResolvers<void>()
  await page.route(/comment\.create/, async (route) => {
    await arrival.promise
    await route.continue()
  })
  await card.getByRole('button', { name: `${visitor.text('comments')} (1)` }).click()
  const form = card.getByRole('textbox', { name: visitor.text('comment') })
  await form.fill('Buy some')
  await form.press('Control+Enter')
  await card.getByRole('button', { name: visitor.text('reply'), exact: true }).click()
  await page.keyboard.type(' These')
  arrival.resolve()
  await expect(form).toHaveValue('These')
  arrival = Promise.withResolvers()
  await form.press('Control+Enter')
  await page.keyboard.type(' Or those')
  arrival.resolve()
  await expect(form).toHaveValue('Or those')
  arrival = Promise.withResolvers()
  await form.press('Control+Enter')
  // Another one to the same comment, of which nothing is written yet.
  await card
    .getByRole('button', { name: visitor.text('reply'), exact: true })
    .first()
    .click()
  arrival.resolve()
  await expect(card.locator('.comment[data-depth="1"]')).toContainText(['These', 'Or those'])
  await expect(form).toHaveValue('')
  await page.keyboard.type('Or none')
  await expect(form).toHaveValue('Or none')
})

test('a deleted answer can be taken back when its comment is gone, too', async ({ page, visitor }) => {
  const noteId = await writeElsewhere(page, 'Sow the beans')
  const thread = { noteId, scope: 'NOTE', content: 'Which?' }
  const { id: threadId } = await callElsewhere(page, 'comment.createThread', thread)
  await callElsewhere(page, 'comment.createMessage', { threadId, content: 'Those' })
  await page.goto('/', { waitUntil: 'networkidle' })
  const card = page.getByRole('article')
  const comments = card.locator('.comment')
  await card.getByRole('button', { name: `${visitor.text('comments')} (2)` }).click()
  for (const left of [1, 0]) {
    await comments
      .last()
      .getByRole('button', { name: visitor.text('delete'), exact: true })
      .click()
    await expect(comments).toHaveCount(left)
  }
  await visitor.button('undo').last().click()
  await expect(comments).toHaveText([/Those/])
})

test('a comment that was begun goes on behind its last word', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Sow the beans')
  await page.goto('/', { waitUntil: 'networkidle' })
  const card = page.getByRole('article')
  await choose(visitor, card, 'comment')
  const form = card.getByRole('textbox', { name: visitor.text('comment') })
  await form.fill('These')
  await page.reload({ waitUntil: 'networkidle' })
  await choose(visitor, card, 'comment')
  await expect(form).toBeFocused()
  await page.keyboard.type(' or those?')
  await expect(form).toHaveValue('These or those?')

  await page.keyboard.press('ArrowLeft')
  await card.getByRole('button', { name: visitor.text('emoji') }).click()
  await page.getByRole('button', { name: '🚀' }).first().click()
  await expect(form).toBeFocused()
  await page.keyboard.type('!')
  await expect(form).toHaveValue('These or those🚀!?')
})

test('the button for new notes leaves room for a comment', { tag: '@phone-only' }, async ({
  page,
  visitor,
}) => {
  await writeElsewhere(page, 'Sow the beans')
  await page.goto('/', { waitUntil: 'networkidle' })
  const card = page.getByRole('article')
  await choose(visitor, card, 'comment')
  await card.getByRole('textbox', { name: visitor.text('comment') }).fill('These?')
  await expect(visitor.button('new-note')).toBeHidden()
  await card.getByRole('button', { name: visitor.text('send'), exact: true }).tap()
  await expect(card.getByText('These?')).toBeVisible()
  await expect(visitor.button('new-note')).toBeVisible()
})

test('the keyboard leaves the button in view that sends a comment', { tag: '@phone-only' }, async ({
  page,
  visitor,
}) => {
  await writeElsewhere(page, `# On gardens\n\n${'Sow the beans. '.repeat(200)}`)
  await page.goto('/', { waitUntil: 'networkidle' })
  await choose(visitor, page.getByRole('article'), 'comment')
  const form = page.getByRole('dialog').locator('.comment-composer')
  await expect(form.getByRole('textbox')).toBeFocused()
  await page.setViewportSize({ width: 390, height: 500 })
  await expect(form.getByRole('button', { name: visitor.text('send') })).toBeInViewport({ ratio: 1 })
})

test('what people type below an article stays out of the article, and in its field', async ({
  page,
  visitor,
}) => {
  const article = `# On gardens\n\n${'Sow the beans. '.repeat(200)}`
  const id = await writeElsewhere(page, article)
  await page.goto('/', { waitUntil: 'networkidle' })
  await page.getByRole('article').getByText('On gardens').first().click()
  const comments = page.getByRole('dialog').locator('.note-comments')
  const text = page.getByRole('dialog').locator('[data-slate-editor]')
  const form = comments.getByRole('textbox')
  await form.fill('These?')
  await form.press('Control+Enter')
  await expect(comments.locator('.comment')).toHaveCount(1)
  await expect(comments.getByRole('button', { name: visitor.text('comment'), exact: true })).toBeFocused()
  // The blank presses the button that opens the field again.
  await page.keyboard.type('Else those')
  await expect(form).toHaveValue('those')
  await expect(text).toHaveAttribute('contenteditable', 'false')

  await changeElsewhere(page, { id, content: `${article} And peas.` })
  const loaded = page.waitForResponse(/note\.get/)
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange', { bubbles: true })))
  await loaded
  await page.waitForTimeout(500)
  await page.keyboard.type(', Ben?')
  await expect(form).toHaveValue('those, Ben?')
})

test('a short note that is shown as an article is discussed below its text', async ({ page, visitor }) => {
  await callElsewhere(page, 'note.create', { content: 'Sow the beans', type: 'NOTE' })
  await callElsewhere(page, 'config.set', { key: 'noteViewSettings', value: { forceArticleView: true } })
  await page.goto('/notes', { waitUntil: 'networkidle' })
  await choose(visitor, page.getByRole('article'), 'comment')
  await expect(page.getByRole('textbox', { name: visitor.text('comment') })).toBeVisible()
})

test.describe(() => {
  test.use({ expectedErrors: [/Failed to load resource/] })

  /** Sends the first comment on a note. The service has it, though no answer comes. */
  async function loseAnswer(visitor: Visitor, words: string) {
    const { page } = visitor
    await writeElsewhere(page, 'Sow the beans')
    await page.goto('/')
    const card = page.getByRole('article')
    const form = card.getByRole('textbox', { name: visitor.text('comment') })
    await choose(visitor, card, 'comment')
    await page.route(
      /comment\.createThread/,
      async (route) => {
        await route.fetch()
        await route.abort()
      },
      { times: 2 },
    )
    await form.fill(words)
    await form.press('Control+Enter')
    await expect(visitor.message('service-not-reached')).toBeVisible()
    return { card, form }
  }

  test('a comment outlives the page until it is sent, and is there once', async ({ page, visitor }) => {
    const { card, form } = await loseAnswer(visitor, 'Thes')
    await page.reload()
    await choose(visitor, card, 'comment')
    await expect(form).toHaveValue('Thes')
    await form.fill('These?')
    await form.press('Control+Enter')
    await expect(card.locator('.comment')).toHaveText([/These\?/])
  })

  test('what is written into an emptied field replaces no comment that has arrived', async ({ visitor }) => {
    const { card, form } = await loseAnswer(visitor, 'Ask Ben about the invoice')
    await form.fill('')
    await form.fill('Ask Ben about the garden')
    await form.press('Control+Enter')
    await expect(card.locator('.comment')).toHaveText([/garden/, /invoice/])
  })
})

test('a version is restored over unsent words, which become a version too', async ({ page, visitor }) => {
  const id = await writeElsewhere(page, 'First words')
  await changeElsewhere(page, { id, content: 'Second words' })
  await page.goto('/', { waitUntil: 'networkidle' })
  await choose(visitor, page.getByRole('article'), 'edit')
  const text = page.getByRole('dialog').locator('[data-slate-editor]')
  await text.click()
  await page.keyboard.press('End')
  await page.keyboard.type(' and unsent ones')
  await page.waitForTimeout(600)
  await page.keyboard.press('Escape')
  await expect(text).toBeHidden()

  const restore = async (words: string) => {
    await page.getByRole('article').hover()
    await page.getByRole('article').getByRole('button', { name: 'View History Versions' }).click()
    const rows = page.getByRole('complementary').getByRole('listitem')
    await rows.first().waitFor()
    const shown = page.locator('.note-history article')
    for (let row = 1; !(await shown.textContent())?.includes(words) || row === 1; row++) {
      await rows.nth(row).getByRole('button').click()
      const changes = page.getByRole('switch')
      if (await changes.isChecked()) await changes.click({ force: true })
    }
    await visitor.button('history-restore-record').click()
    await expect(page.locator('.note-history')).toBeHidden()
  }
  await restore('First words')
  await expect(page.getByRole('article')).toContainText('First words')
  await restore('and unsent ones')
  await expect(page.getByRole('article')).toContainText('Second words and unsent ones')
  expect(await readElsewhere(page, id)).toContain('and unsent ones')
})
