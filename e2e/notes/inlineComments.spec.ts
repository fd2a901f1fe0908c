import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { holdBack, holdBackToLose } from '../feed/reading.ts'
import { openNote, openText } from './openNote.ts'
import { callElsewhere, writeElsewhere } from './writing.ts'

test.beforeEach(({ visitor, account }) => visitor.register(account))

const card = (page: Page) => page.locator('.discussion-popover')
const wordsOf = (page: Page) => openText(page).locator('[data-comments]')

/** Selects the last word of the text and begins a comment on it. */
async function commentOnLastWord(page: Page) {
  await page.keyboard.press('ControlOrMeta+End')
  await page.keyboard.press('ControlOrMeta+Shift+ArrowLeft')
  await page.keyboard.press('ControlOrMeta+Shift+m')
}

test('comments on words are found at these words again', { tag: '@phone' }, async ({ page, visitor }) => {
  await writeElsewhere(page, 'Buy bread and butter')
  await page.goto('/')
  await openNote(visitor, 'Buy bread')
  await commentOnLastWord(page)
  // Right away, as people type.
  await page.keyboard.type('Salted?')
  await expect(card(page).getByRole('textbox')).toHaveText('Salted?')
  await page.keyboard.press('Enter')
  await expect(card(page)).toBeHidden()
  await expect(openText(page)).toBeFocused()
  await wordsOf(page).click()
  await expect(card(page).getByText('Salted?')).toBeVisible()
  await card(page).getByRole('textbox').click()
  await page.keyboard.type('Yes, please')
  await page.keyboard.press('Enter')
  await expect(card(page).getByText('Yes, please')).toBeVisible()

  await page.keyboard.press('Escape')
  await expect(openText(page)).toBeFocused()
  await page.keyboard.press('ControlOrMeta+Home')
  await page.keyboard.type('Today: ')
  await page.keyboard.press('ControlOrMeta+Enter')
  await expect(openText(page)).toBeHidden()
  await page.reload()
  await openNote(visitor, 'Today: Buy bread')
  await expect(wordsOf(page)).toHaveText('butter')

  await page.keyboard.press('ControlOrMeta+End')
  await page.keyboard.press('ArrowLeft')
  await page.keyboard.press('Alt+F10')
  await expect(card(page).locator(':focus')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(openText(page)).toBeFocused()
  await expect(card(page)).toBeHidden()

  const resolve = async () => {
    await wordsOf(page).click()
    const resolved = page.waitForResponse(/comment\.resolveThread/)
    await card(page)
      .getByRole('button', { name: visitor.text('editor-comment-resolve') })
      .click()
    await expect(wordsOf(page)).toHaveCount(0)
    await expect(openText(page)).toBeFocused()
    await resolved
  }
  await resolve()
  await visitor.button('undo').click()
  await expect(wordsOf(page)).toHaveText('butter')
  await resolve()
  await page.reload()
  const threads = page.waitForResponse(/comment\.list/)
  await openNote(visitor, 'Today: Buy bread')
  await threads
  await expect(openText(page)).toHaveText('Today: Buy bread and butter')
  await expect(wordsOf(page)).toHaveCount(0)
})

test('a comment stays when its words are gone, until it is resolved', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Buy bread and butter')
  await page.goto('/')
  await openNote(visitor, 'Buy bread')
  await commentOnLastWord(page)
  await page.keyboard.type('Salted?')
  await page.keyboard.press('Enter')
  await expect(wordsOf(page)).toHaveText('butter')
  await page.keyboard.press('ControlOrMeta+End')
  await page.keyboard.press('ControlOrMeta+Backspace')
  await page.keyboard.type('jam')
  await page.keyboard.press('ControlOrMeta+Enter')
  await expect(openText(page)).toBeHidden()
  await page.reload()
  await openNote(visitor, 'Buy bread and jam')
  await page.locator('.discussion-badge').click()
  await expect(card(page).getByText('Salted?')).toBeVisible()
  await expect(card(page).getByRole('blockquote')).toHaveText('butter')
  await card(page)
    .getByRole('button', { name: visitor.text('editor-comment-resolve') })
    .click()
  await expect(page.locator('.discussion-badge')).toHaveCount(0)
})

test('what is typed while a new comment is being sent belongs to the note', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Buy bread and butter')
  await page.goto('/')
  await openNote(visitor, 'Buy bread')
  const { promise: isTyped, resolve: finishTyping } = Promise.withResolvers<void>()
  await page.route('**/trpc/comment.createThread**', async (route) => {
    await isTyped
    await route.continue()
  })
  await commentOnLastWord(page)
  await page.keyboard.type('Salted?')
  await page.keyboard.press('Enter')
  await page.keyboard.type(' and jam')
  finishTyping()
  await expect(page.locator('.discussion-badge')).toHaveText('1')
  await expect(openText(page)).toHaveText('Buy bread and butter and jam')
  await expect(wordsOf(page)).toHaveText('butter')
})

test('what is typed while a changed comment is being saved stays in its form', async ({ page, visitor }) => {
  const noteId = await writeElsewhere(page, 'Buy bread and butter')
  const words = { anchorId: 'salt', anchorText: 'butter', anchor: { version: 1, quote: 'butter' } }
  const thread = { noteId, scope: 'INLINE', content: 'Salted?', ...words }
  await callElsewhere(page, 'comment.createThread', thread)
  await page.goto('/')
  await openNote(visitor, 'Buy bread')
  await wordsOf(page).click()
  await card(page)
    .getByRole('button', { name: visitor.text('more') })
    .click()
  await page.getByRole('menuitem', { name: visitor.text('editor-comment-edit') }).click()
  const form = card(page).getByRole('textbox', { name: visitor.text('editor-comment-edit') })
  await expect(form).toBeFocused()
  const saving = await holdBack(page, /comment\.updateMessage/)
  await page.keyboard.type(' Yes')
  await page.keyboard.press('Enter')
  await saving.asked
  await page.keyboard.type(', please')
  const saved = page.waitForResponse(/comment\.updateMessage/)
  saving.release()
  await saved
  await expect(card(page).getByText(visitor.text('editor-comment-edited'))).toBeVisible()
  await expect(form).toHaveText('Salted? Yes, please')
  await expect(card(page).getByText('Salted? Yes', { exact: true })).toBeHidden()
  await page.keyboard.press('Enter')
  await expect(form).toHaveCount(0)
  await expect(card(page).getByText('Salted? Yes, please')).toBeVisible()
})

test('a press into the text leaves a new comment, and writing goes on there', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Buy bread and butter')
  await page.goto('/')
  await openNote(visitor, 'Buy bread')
  await commentOnLastWord(page)
  await expect(card(page).getByRole('textbox')).toBeFocused()
  const { x, y, height } = (await openText(page).getByText('Buy bread').boundingBox()) ?? {
    x: 0,
    y: 0,
    height: 0,
  }
  await page.mouse.click(x + 1, y + height / 2)
  await expect(card(page)).toBeHidden()
  await page.keyboard.type('Now: ')
  await expect(openText(page)).toHaveText('Now: Buy bread and butter')
})

test.describe('without a connection', () => {
  test.use({ expectedErrors: [/comment\.(?:create|delete)|ERR_INTERNET_DISCONNECTED/] })

  test('a note is opened, and has its comments once there is one', async ({ page, visitor, context }) => {
    const noteId = await writeElsewhere(page, 'Buy bread and butter')
    const thread = { noteId, scope: 'INLINE', anchorId: 'butter', anchorText: 'butter', content: 'Salted?' }
    await callElsewhere(page, 'comment.createThread', thread)
    await visitor.openToTheEnd()
    await context.setOffline(true)
    await openNote(visitor, 'Buy bread')
    await page.keyboard.type('!')
    await expect(openText(page)).toHaveText('Buy bread and butter!')
    await expect(page.locator('.overlay-toast')).toHaveCount(0)
    await context.setOffline(false)
    await expect(wordsOf(page)).toHaveText('butter')
  })

  test('a comment that could not be sent waits in its form', async ({ page, visitor }) => {
    await writeElsewhere(page, 'Buy bread and butter')
    await page.goto('/')
    await openNote(visitor, 'Buy bread')
    await page.route('**/trpc/comment.createThread**', async (route) => {
      // The service has it all the same.
      await route.fetch()
      await route.abort()
    })
    await commentOnLastWord(page)
    await expect(card(page).getByRole('textbox')).toBeFocused()
    await page.keyboard.press('Enter')
    await expect(card(page), 'a blank comment is not sent').toBeVisible()
    await page.keyboard.type('<img src=x onerror=alert(1)>')
    await page.keyboard.press('Enter')
    await expect(page.locator('.overlay-toast')).toHaveCount(1)
    await expect(card(page).getByRole('textbox')).toHaveText('<img src=x onerror=alert(1)>')
    await page.keyboard.press('Escape')
    await expect(card(page)).toBeHidden()
    await expect(wordsOf(page)).toHaveCount(0)
    await expect(openText(page)).toBeFocused()

    await page.unroute('**/trpc/comment.createThread**')
    await page.reload()
    await openNote(visitor, 'Buy bread')
    await commentOnLastWord(page)
    await expect(card(page).getByRole('textbox')).toHaveText('<img src=x onerror=alert(1)>')
    await expect(card(page).getByRole('textbox')).toBeFocused()
    await page.keyboard.type(', corrected')
    // The service answers with the comment that it has, once that is corrected.
    const answer = page.waitForResponse(/comment\.createThread/)
    await page.keyboard.press('Enter')
    await expect(card(page)).toBeHidden()
    await answer
    await wordsOf(page).click()
    await expect(card(page).getByText('<img src=x onerror=alert(1)>, corrected')).toBeVisible()

    await page.reload()
    await openNote(visitor, 'Buy bread')
    await wordsOf(page).click()
    await expect(card(page).getByText('<img src=x onerror=alert(1)>')).toHaveCount(1)
  })

  test('people who have written on in the note stay there when a comment fails', async ({
    page,
    visitor,
  }) => {
    await writeElsewhere(page, 'Buy bread and butter')
    await page.goto('/')
    await openNote(visitor, 'Buy bread')
    const sending = await holdBackToLose(page, /comment\.createThread/)
    await commentOnLastWord(page)
    await page.keyboard.type('Salted?')
    await page.keyboard.press('Enter')
    await expect(openText(page)).toBeFocused()
    await page.keyboard.press('ControlOrMeta+Home')
    await page.keyboard.type('Today')
    sending.release()
    await expect(page.locator('.overlay-toast')).toHaveCount(1)
    await page.keyboard.type(': ')
    await expect(openText(page)).toHaveText('Today: Buy bread and butter')
    await commentOnLastWord(page)
    await expect(card(page).getByRole('textbox')).toHaveText('Salted?')
  })

  test('people who write the next comment when one fails go on there, with both', async ({
    page,
    visitor,
  }) => {
    await writeElsewhere(page, 'Buy bread and butter')
    await page.goto('/')
    await openNote(visitor, 'Buy bread')
    const sending = await holdBackToLose(page, /comment\.createThread/)
    await commentOnLastWord(page)
    await page.keyboard.type('Salted?')
    await page.keyboard.press('Enter')
    await expect(openText(page)).toBeFocused()
    await page.keyboard.press('ControlOrMeta+Home')
    await page.keyboard.press('ControlOrMeta+Shift+m')
    await page.keyboard.type('Or')
    await expect(card(page).getByRole('textbox')).toHaveText('Or')
    sending.release()
    await expect(card(page).getByRole('textbox')).toHaveText('Salted?Or')
    await page.keyboard.type(' bake')
    await expect(card(page).getByRole('textbox')).toHaveText('Salted?Or bake')
    await expect(openText(page)).toHaveText('Buy bread and butter')
  })

  test('people who ask the AI when a comment fails go on there', async ({ page, visitor }) => {
    await writeElsewhere(page, 'Buy bread and butter')
    await page.goto('/')
    await openNote(visitor, 'Buy bread')
    const sending = await holdBackToLose(page, /comment\.createThread/)
    await commentOnLastWord(page)
    await page.keyboard.type('Salted?')
    await page.keyboard.press('Enter')
    await sending.asked
    await page.keyboard.press('ControlOrMeta+j')
    const question = page.getByRole('combobox', { name: visitor.text('ai-editor-ask-anything') })
    await question.fill('Short')
    sending.release()
    await expect(page.locator('.overlay-toast')).toHaveCount(1)
    await page.keyboard.type('en it')
    await expect(question).toHaveValue('Shorten it')
  })

  test('an answer that fails comes before the next one', async ({ page, visitor }) => {
    const noteId = await writeElsewhere(page, 'Buy bread and butter')
    const words = { anchorId: 'salt', anchorText: 'butter', anchor: { version: 1, quote: 'butter' } }
    await callElsewhere(page, 'comment.createThread', {
      noteId,
      scope: 'INLINE',
      content: 'Salted?',
      ...words,
    })
    await page.goto('/')
    await openNote(visitor, 'Buy bread')
    await wordsOf(page).click()
    const sending = await holdBackToLose(page, /comment\.createMessage/)
    const answer = card(page).getByRole('textbox')
    await answer.click()
    await page.keyboard.type('Yes.')
    await page.keyboard.press('Enter')
    await sending.asked
    await page.keyboard.type('Or')
    sending.release()
    await expect(answer).toHaveText('Yes.Or')
    await page.keyboard.type(' no')
    await expect(answer).toHaveText('Yes.Or no')
  })

  test('a comment is gone although the answer to its deletion was lost', async ({ page, visitor }) => {
    const noteId = await writeElsewhere(page, 'Buy bread and butter')
    const words = { anchorId: 'salt', anchorText: 'butter', anchor: { version: 1, quote: 'butter' } }
    await callElsewhere(page, 'comment.createThread', {
      noteId,
      scope: 'INLINE',
      content: 'Salted?',
      ...words,
    })
    await page.goto('/')
    await openNote(visitor, 'Buy bread')
    await wordsOf(page).click()
    await page.route(
      /comment\.deleteMessage/,
      async (route) => {
        await route.fetch()
        await route.abort()
      },
      { times: 1 },
    )
    const askToDelete = async () => {
      await card(page)
        .getByRole('button', { name: visitor.text('more') })
        .click()
      await page.getByRole('menuitem', { name: visitor.text('editor-comment-delete') }).click()
      await expect(visitor.button('delete')).toBeVisible()
    }
    await askToDelete()
    await page.keyboard.press('Escape')
    await expect(visitor.button('delete')).toBeHidden()
    await askToDelete()
    await visitor.button('delete').click()
    await expect(wordsOf(page)).toHaveCount(0)
  })

  test('a comment that is being sent when the page is closed waits in its form', async ({
    page,
    visitor,
  }) => {
    await writeElsewhere(page, 'Buy bread and butter')
    await page.goto('/')
    await openNote(visitor, 'Buy bread')
    await page.route('**/trpc/comment.createThread**', () => {})
    await commentOnLastWord(page)
    await page.keyboard.type('Salted?')
    await page.keyboard.press('Enter')
    await expect(card(page)).toBeHidden()
    await commentOnLastWord(page)
    // Not an exact text: its hint appears a moment later.
    await expect(card(page).getByRole('textbox')).not.toContainText('Salted?')
    await page.reload()
    await openNote(visitor, 'Buy bread')
    await commentOnLastWord(page)
    await expect(card(page).getByRole('textbox')).toHaveText('Salted?')
  })
})

test('changes are tried out as suggestions, and each is accepted or rejected', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Buy bread and butter\n\nand some milk')
  await page.goto('/')
  await openNote(visitor, 'Buy bread')
  await page.keyboard.press('ControlOrMeta+Home')
  await page.keyboard.press('ControlOrMeta+Shift+ArrowRight')
  await visitor.button('suggestion-edits').click()
  await page.keyboard.type('Bake ')
  await page.keyboard.press('ControlOrMeta+End')
  for (let count = 0; count < 4; count++) await page.keyboard.press('Backspace')
  await page.keyboard.type('tea #drinks')
  await page.keyboard.press('Enter')
  const removed = openText(page).locator('del')
  await expect(removed).toHaveText(['Buy ', 'milk'])
  await removed.first().click()
  await expect(card(page)).toContainText('with: Bake')
  await card(page)
    .getByRole('button', { name: visitor.text('reject-suggestion') })
    .click()
  await expect(openText(page)).toBeFocused()
  await removed.last().click()
  await card(page)
    .getByRole('button', { name: visitor.text('accept-suggestion') })
    .click()
  await expect(openText(page)).toBeFocused()
  await expect(removed).toHaveCount(0)
  await expect(openText(page)).toContainText('Buy bread and butter')
  await expect(openText(page)).toContainText('and some tea #drinks')
})
