import { expect, test } from '../accounts/journey.ts'
import { Writer } from '../composer/Writer.ts'
import { writeElsewhere } from '../notes/writing.ts'

test('by keyboard somebody leaves the text, selects and comments on a note, and deletes one after another', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  for (const note of ['Buy bread', 'Call mum']) await writeElsewhere(page, note)
  await page.goto('/')
  const writer = new Writer(visitor)
  await expect(writer.text).toBeVisible()
  await writer.text.focus()
  await page.keyboard.press('Tab')
  await expect(writer.text).not.toBeFocused()
  await writer.write('Sow the beans')
  await page.keyboard.press('Tab')
  await expect(writer.text).toBeFocused()
  await page.keyboard.press('Escape')
  await page.keyboard.press('Tab')
  await expect(writer.text).not.toBeFocused()

  const menuOf = (note: string) =>
    writer.card(note).getByRole('button', { name: visitor.text('more'), exact: true })
  const choose = async (command: string) => {
    await page.keyboard.press('Enter')
    await page.getByRole('menuitem', { name: visitor.text(command), exact: true }).press('Enter')
  }
  await menuOf('Call mum').focus()
  await choose('multiple-select')
  await expect(page.getByRole('checkbox', { name: 'Call mum' })).toBeFocused()
  await expect(page.getByRole('region', { name: visitor.text('multiple-select') })).toBeVisible()
  // The tooltip of the menu's button stays for a tenth of a second, and would take the key.
  await expect(page.locator('.tooltip')).toHaveCount(0)
  await page.keyboard.press('Escape')
  await expect(menuOf('Call mum')).toBeFocused()
  await choose('comment-on-note')
  await expect(writer.card('Call mum').getByRole('textbox', { name: visitor.text('comment') })).toBeFocused()
  await page.keyboard.type('On Sunday')
  await page.keyboard.press('ControlOrMeta+Enter')
  const comment = { name: visitor.text('comment'), exact: true }
  await expect(writer.card('Call mum').getByRole('button', comment)).toBeFocused()
  await menuOf('Call mum').focus()
  await choose('trash-note')
  await expect(writer.card('Call mum')).toBeHidden()
  await expect(menuOf('Buy bread')).toBeFocused()
})
