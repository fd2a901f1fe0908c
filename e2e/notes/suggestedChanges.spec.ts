import { expect, test } from '../accounts/journey.ts'
import { Writer } from '../composer/Writer.ts'
import { holdBack } from '../feed/reading.ts'
import { openNote, openText } from './openNote.ts'
import { deleteElsewhere, readElsewhere, writeElsewhere } from './writing.ts'

test.use({ expectedErrors: [/status of 404/] })

test('suggested changes stay open until somebody accepts them, also while the note is closed', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  const id = await writeElsewhere(page, 'Buy bread and butter')
  await page.goto('/')
  await openNote(visitor, 'Buy bread')
  await page.keyboard.press('ControlOrMeta+End')
  await page.keyboard.press('ControlOrMeta+Shift+ArrowLeft')
  await visitor.button('suggestion-edits').click()
  await page.keyboard.type('jam')
  const removed = openText(page).locator('del')
  await expect(removed).toHaveText('butter')
  await page.keyboard.press('Escape')
  await expect(openText(page)).toBeHidden()

  const card = page.locator('.discussion-popover')
  for (const comment of ['Why?', 'We have some']) {
    await page.reload()
    await openNote(visitor, 'Buy bread')
    await removed.click()
    await card.getByRole('textbox').fill(comment)
    await page.keyboard.press('Enter')
    await card.getByRole('article').filter({ hasText: comment }).hover()
    await visitor.button('editor-comment-resolve').click()
    await expect(card.getByRole('article')).toHaveCount(0)
    await page.keyboard.press('Escape')
  }
  await expect(removed, 'a resolved comment decides nothing').toHaveText('butter')
  await page.keyboard.press('ControlOrMeta+Enter')
  const question = page.getByRole('dialog', { name: visitor.text('open-suggestions') })
  await question.getByRole('button', { name: visitor.text('cancel') }).click()
  await expect(openText(page)).toBeFocused()
  await expect(removed).toHaveText('butter')
  expect(await readElsewhere(page, id)).toBe('Buy bread and butter')

  await page.keyboard.press('ControlOrMeta+Enter')
  await question.getByRole('button', { name: visitor.text('accept-all') }).click()
  await expect(visitor.message('update-successfully')).toBeVisible()
  expect(await readElsewhere(page, id)).toBe('Buy bread and jam')
})

test('suggested changes that are not sent stay open, also for a note that was deleted elsewhere', {
  tag: '@phone',
}, async ({ page, visitor, account }) => {
  await visitor.register(account)
  const writer = new Writer(visitor)
  const removed = writer.text.locator('del')
  const suggest = async () => {
    await page.keyboard.press('ControlOrMeta+End')
    await page.keyboard.press('ControlOrMeta+Shift+ArrowLeft')
    await visitor.button('suggestion-edits').click()
    await page.keyboard.type('jam')
    await expect(removed).toHaveText('butter')
  }
  const id = await writeElsewhere(page, 'Buy bread and butter')
  await page.goto('/')
  await writer.choose(writer.card('Buy bread'), visitor.text('edit'))
  await expect(writer.text).toBeFocused()
  await suggest()
  await page.keyboard.press('Escape')
  await deleteElsewhere(page, id)
  await page.reload()
  await writer.begin()
  await visitor.button('insert-here').click()
  await expect(removed).toHaveText('butter')

  const code = await holdBack(page, /assets\/editor.*js/)
  await page.reload()
  if (visitor.isOnPhone) await writer.newNote.click()
  else await page.getByRole('textbox', { name: visitor.text('write-your-thoughts') }).click()
  await code.asked
  await page.keyboard.type('and honey')
  code.release()
  await expect(removed).toHaveText('butter')
  await expect(writer.text).toContainText('and honey')
})
