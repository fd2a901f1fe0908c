import { expect, test } from '../accounts/journey.ts'
import { Writer } from '../composer/Writer.ts'
import { writeElsewhere } from '../notes/writing.ts'

test('by keyboard somebody leaves the text, and deletes one note after another', async ({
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
  await menuOf('Call mum').focus()
  await page.keyboard.press('Enter')
  await page.getByRole('menuitem', { name: visitor.text('trash-note'), exact: true }).press('Enter')
  await expect(writer.card('Call mum')).toBeHidden()
  await expect(menuOf('Buy bread')).toBeFocused()
})
