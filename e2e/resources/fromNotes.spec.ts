import { expect, test } from '../accounts/journey.ts'
import { picture } from '../composer/picture.ts'
import { Writer } from '../composer/Writer.ts'

test('what a note brings lies among the files at once', async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/resources')
  await expect(page.getByText(visitor.text('no-files-yet'))).toBeVisible()
  const goTo = async (name: string) => {
    await visitor.showSidebar()
    await page
      .getByRole('link', { name: visitor.text(name), exact: true })
      .first()
      .click()
  }
  await goTo('quenzo')
  const writer = new Writer(visitor)
  await writer.write('Look at this')
  await writer.addFiles('upload-as-attachment', picture('beans.png'))
  await writer.send()
  await expect(
    writer.card('Look at this').getByRole('button', { name: visitor.text('preview') }),
  ).toBeVisible()

  await goTo('resources')
  const files = page.getByRole('listbox', { name: visitor.text('file-list') }).getByRole('option')
  await expect(files).toHaveText([/beans/])
  await files.getByTitle(visitor.text('from-note')).click()
  await expect(page).toHaveURL(/\/detail\?id=/)
})
