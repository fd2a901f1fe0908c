import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { picture } from '../composer/picture.ts'
import { Writer } from '../composer/Writer.ts'
import { openBlog } from '../publishing/blogging.ts'
import { askElsewhere, changeElsewhere, deleteElsewhere, readElsewhere, writeElsewhere } from './writing.ts'

test.use({
  expectedErrors: [/status of 404|ERR_FAILED|Failed to (send content|upload)|The device did not store/],
})

test.beforeEach(({ visitor, account }) => visitor.register(account))

/** Opens the editor of a note and types at the end of its text. */
async function edit(writer: Writer, note: string, words = '') {
  const { page, visitor } = writer
  await writer.choose(writer.card(note), visitor.text('edit'))
  await expect(page.getByRole('dialog')).toContainText(note)
  await expect(writer.text)
    .toBeFocused()
    .catch(async (error) => {
      // It happened once, and nobody knows why.
      const focused = await page.evaluate(() => document.activeElement?.outerHTML.slice(0, 300))
      throw new Error(`The focus is on ${focused}`, { cause: error })
    })
  await writer.text.press('ControlOrMeta+End')
  await page.keyboard.type(words)
}

async function closeEditor(page: Page) {
  await page.keyboard.press('Escape')
  await expect(page.getByRole('dialog')).toBeHidden()
}

const notice = (visitor: Visitor, key: string) =>
  visitor.page.getByRole('status').getByText(visitor.text(key))

test('before a note with unsent text is published, people read that others will lack that', async ({
  page,
  visitor,
}) => {
  await openBlog(page)
  const id = await writeElsewhere(page, 'Low water')
  await page.goto('/')
  const writer = new Writer(visitor)
  await edit(writer, 'Low water', ' at noon')
  await closeEditor(page)
  await writer.choose(writer.card('Low water'), visitor.text('publish-to-profile'))
  const question = page.getByRole('dialog', { name: visitor.text('publish-to-profile') })
  await expect(question).toContainText(visitor.text('share-unsent-changes'))
  expect(await askElsewhere(page, 'note.get', { id })).toMatchObject({ showOnProfile: false })
  await question.getByRole('button', { name: visitor.text('confrim') }).click()
  await visitor.message('published-to-profile').waitFor()
})

test('a draft hides nothing that another device has written since', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  const id = await writeElsewhere(page, 'Page one')
  await page.goto('/')
  await edit(writer, 'Page one', ' and a half')
  await closeEditor(page)
  await edit(writer, 'Page one')
  await expect(writer.text).toHaveText('Page one and a half')
  await closeEditor(page)

  await changeElsewhere(page, { id, content: 'Page one, new\n\nPage two' })
  await edit(writer, 'Page one')
  await expect(writer.text).toContainText('Page two')
  await writer.text.press('ControlOrMeta+End')
  await page.keyboard.type(' and three')
  await expect(writer.text).toHaveText(/^Page one, new\s*Page two and three$/)
  await expect(notice(visitor, 'note-is-newer-than-draft')).toBeVisible()
  await visitor.button('open-draft').click()
  await expect(writer.text).toHaveText(/^Page one and a half\s*Page two$/)
  await expect(notice(visitor, 'draft-holds-in-same-lines')).toBeVisible()
  // What was typed before has become the other draft.
  await visitor.button('open-draft').click()
  await expect(writer.text).toHaveText(/^Page one, new\s*Page two and three$/)
  await expect(writer.text).toBeFocused()
  await writer.send()
  await expect(page.getByRole('dialog')).toBeHidden()
  expect(await readElsewhere(page, id)).toBe('Page one, new\n\nPage two and three')

  await page.reload()
  await edit(writer, 'Page two')
  await expect(notice(visitor, 'note-is-newer-than-draft')).toBeVisible()
  await visitor.button('open-draft').click()
  await expect(writer.text).toContainText('Page one and a half')
  await visitor.button('discard').click()
  const question = page.getByRole('dialog', { name: visitor.text('discard-draft') })
  await question.getByRole('button', { name: visitor.text('discard') }).click()
  await expect(writer.text).toHaveText(/^Page one, new\s*Page two and three$/)
  await expect(notice(visitor, 'note-is-newer-than-draft')).toBeHidden()
  await expect(writer.text).toBeFocused()
})

test('after a failed save, people know what is saved and what waits', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  const id = await writeElsewhere(page, 'Page one')
  await page.goto('/')
  await page.route(/note\.convert/, (route) => route.abort())
  await edit(writer, 'Page one', ' and two')
  await changeElsewhere(page, { id, content: 'Page one\n\nAppendix' })
  await page
    .getByRole('dialog')
    .getByRole('button', { name: visitor.text('quenzo'), exact: true })
    .click()
  await writer.text.press('ControlOrMeta+Enter')
  await expect(visitor.message('note-type-not-changed')).toBeVisible()
  expect(await readElsewhere(page, id)).toBe('Page one and two\n\nAppendix')
  await expect(writer.text, 'it would be deleted by the next save').toContainText('Appendix')
  await closeEditor(page)

  const mark = writer.card('Page one').getByText(visitor.text('unsent-words'))
  await expect(mark).toBeHidden()
  await page.route(/note\.update/, (route) => route.abort(), { times: 2 })
  await edit(writer, 'Page one', ' and three')
  await writer.send()
  await expect(visitor.message('changes-not-saved')).toBeVisible()
  await closeEditor(page)
  await expect(mark).toBeVisible()
  await edit(writer, 'Page one')
  await writer.send()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(writer.card('and three')).toBeVisible()
  await expect(mark).toBeHidden()
})

test('unsent words, or a picture alone, are a press away, on their card and on the page of their note', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  const id = await writeElsewhere(page, 'Page one')
  await page.goto('/')
  await edit(writer, 'Page one', ' and a half')
  await closeEditor(page)
  for (const address of ['/', `/detail?id=${id}`]) {
    await page.goto(address)
    await visitor.button('unsent-words').click()
    await expect(writer.text).toHaveText('Page one and a half')
    await closeEditor(page)
  }
  await page.getByText('Page one').dblclick()
  await writer.send()
  await expect(page.getByRole('article')).toContainText('Page one and a half')
  await expect(visitor.button('unsent-words')).toBeHidden()
  await expect(writer.text).toBeHidden()

  await page.route('**/api/file/upload', (route) => route.abort())
  await page.getByText('Page one').dblclick()
  await writer.addFiles('upload-as-attachment', picture('beans.png'))
  await expect(visitor.button('upload-again')).toBeVisible()
  await closeEditor(page)
  await page.unroute('**/api/file/upload')
  for (const address of ['/', `/detail?id=${id}`]) {
    await page.goto(address)
    await visitor.button('unsent-words').click()
    await expect(page.getByRole('dialog').getByRole('button', { name: /beans.png/ })).toBeVisible()
    await closeEditor(page)
  }
})

test('the button for new notes says that words or a picture wait', { tag: '@phone-only' }, async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await page.goto('/')
  await writer.write('Half a thought')
  await closeEditor(page)
  const mark = writer.newNote.getByText(visitor.text('unsent-words'))
  await mark.tap()
  await expect(writer.text).toHaveText('Half a thought')
  await writer.send()
  await expect(writer.card('Half a thought')).toBeVisible()
  await expect(mark).toBeHidden()

  await page.route('**/api/file/upload', (route) => route.abort())
  await writer.begin()
  await writer.addFiles('upload-as-attachment', picture('beans.png'))
  await expect(visitor.button('upload-again')).toBeVisible()
  await closeEditor(page)
  await expect(mark).toBeVisible()
  await page.reload()
  await expect(mark).toBeVisible()
})

test('a long text that was not sent opens where people write on', { tag: '@phone-only' }, async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await page.goto('/')
  await writer.write(...Array.from({ length: 40 }, (_, day) => `Day ${day}`))
  await closeEditor(page)
  await writer.newNote.tap()
  await expect(writer.text.getByText('Day 39')).toBeInViewport({ ratio: 1 })
})

test('a note is edited as it is when its reader begins to edit', async ({ page, visitor }) => {
  const days = Array.from({ length: 60 }, (_, day) => `Day ${day}: ${'it rains all day. '.repeat(9)}`)
  const id = await writeElsewhere(page, days.join('\n\n'))
  await page.goto('/')
  await page.getByRole('link', { name: 'Day 0' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByText('Day 40:').scrollIntoViewIfNeeded()
  await changeElsewhere(page, { id, content: ['Written elsewhere', ...days].join('\n\n') })
  await page.keyboard.press('e')
  await expect(new Writer(visitor).text).toBeFocused()
  await expect(dialog.getByText('Written elsewhere')).toBeAttached()
  await expect(dialog.getByText('Day 40:')).toBeInViewport()
})

test('words for a note that was deleted elsewhere go into a new one', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  const first = await writeElsewhere(page, 'Buy bread')
  const second = await writeElsewhere(page, 'Call mother')
  await page.goto('/')
  await edit(writer, 'Buy bread', ' and butter')
  await closeEditor(page)
  await edit(writer, 'Call mother', ' on Sunday')
  await deleteElsewhere(page, second)
  await writer.send()
  await visitor.button('save-as-new-note').click()
  await expect(writer.card('Call mother on Sunday')).toBeVisible()

  await deleteElsewhere(page, first)
  await page.reload()
  await writer.begin()
  await visitor.button('insert-here').click()
  await expect(writer.text).toHaveText('Buy bread and butter')
  await expect(visitor.button('insert-here')).toBeHidden()
  await writer.send()
  await expect(writer.card('Buy bread and butter')).toBeVisible()
})

test('signing out asks before it erases unsent words', { tag: '@phone' }, async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await page.goto('/')
  await writer.write('Half a thought')
  await expect.poll(() => writer.storedText()).toContain('Half a thought')
  if (visitor.isOnPhone) await closeEditor(page)
  await visitor.signOut()
  const question = page.getByRole('dialog', { name: visitor.text('unsent-words') })
  await expect(question).toContainText('Half a thought')
  await question.getByRole('button', { name: visitor.text('cancel') }).click()
  await expect(question).toBeHidden()
  await page.reload()
  await writer.begin()
  await expect(writer.text).toHaveText('Half a thought')
  if (visitor.isOnPhone) await closeEditor(page)

  await visitor.signOut()
  await visitor.button('log-out-anyway').click()
  await expect(visitor.button('sign-in')).toBeVisible()
  expect(new URL(page.url()).pathname).toBe('/signin')
})

test('before signing out, people find the note whose changes they have not sent', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  const id = await writeElsewhere(page, 'Sow the beans')
  await page.goto('/')
  await edit(writer, 'Sow the beans', ' in May')
  await closeEditor(page)
  await visitor.signOut()
  await page.getByRole('button', { name: 'Sow the beans in May' }).click()
  await expect(page).toHaveURL(/\/detail\?id=/)
  await expect(page.getByText(visitor.text('logout'), { exact: true })).toBeHidden()
  await expect(page.getByRole('main')).toContainText('Sow the beans')

  await deleteElsewhere(page, id)
  await page.reload()
  await visitor.button('unsent-words').click()
  await visitor.button('insert-here').click()
  await expect(writer.text).toHaveText('Sow the beans in May')
})

test('a device that stores no drafts says so, and asks before the page is left', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await page.goto('/')
  await writer.begin()
  await page.evaluate(() => {
    for (let size = 2 ** 22; size >= 1; size /= 2) {
      try {
        while (true) localStorage[`filler ${size} ${localStorage.length}`] = 'x'.repeat(size)
      } catch {
        // Full, up to this size.
      }
    }
  })
  await page.keyboard.type('Nowhere else')
  await expect(notice(visitor, 'device-stores-no-drafts')).toBeVisible()
  const question = page.waitForEvent('dialog')
  const leaving = page.reload()
  expect((await question).type()).toBe('beforeunload')
  await (await question).accept()
  await leaving
})

test('a task that is ticked while its note is being saved stays ticked', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  const id = await writeElsewhere(page, '- [ ] bread')
  await page.goto('/')
  const { promise: isAnswered, resolve: answer } = Promise.withResolvers<void>()
  await page.route(/note\.update/, async (route) => {
    await isAnswered
    await route.continue()
  })
  await edit(writer, 'bread', ' and butter')
  await writer.send()
  await closeEditor(page)
  await writer.card('bread and butter').getByRole('checkbox').click()
  answer()
  await expect.poll(() => readElsewhere(page, id)).toBe('- [x] bread and butter')
})

test('words stay when the phone was turned while they were written', { tag: '@phone-only' }, async ({
  page,
  visitor,
}) => {
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.write('Sow')
  await expect.poll(() => writer.storedText()).toContain('Sow')
  await page.setViewportSize({ width: 844, height: 390 })
  const button = page.getByRole('dialog').getByRole('button', { name: visitor.text('close') })
  await expect(button).toBeVisible()
  await page.keyboard.type(' the beans')
  await button.click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(writer.text).toHaveText('Sow the beans')
})

test('who turns a phone while writing above the list goes on there', { tag: '@phone-only' }, async ({
  page,
  visitor,
}) => {
  await page.setViewportSize({ width: 844, height: 390 })
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.write('Sow ')
  await expect.poll(() => writer.storedText()).toContain('Sow')
  await page.setViewportSize({ width: 390, height: 844 })
  await expect(visitor.button('show-sidebar')).toBeVisible()
  await page.keyboard.type('the beans')
  await expect(writer.text).toHaveText('Sow the beans')
  await expect(writer.text).toBeInViewport({ ratio: 1 })
  await writer.send()
  await expect(writer.card('Sow the beans')).toBeVisible()
  await expect(visitor.button('new-note')).toBeVisible()
})
