import { expect, test } from '../accounts/journey.ts'
import { openNote, openText } from './openNote.ts'
import { readElsewhere, writeElsewhere } from './writing.ts'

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
