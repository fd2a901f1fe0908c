import { expect, test } from '../accounts/journey.ts'
import { Writer } from '../composer/Writer.ts'
import { readElsewhere, writeElsewhere } from './writing.ts'

test.use({ expectedErrors: [/ERR_INTERNET_DISCONNECTED|status of 404/] })

test('notes that are written without a connection wait in their list, and arrive once @phone', async ({
  page,
  context,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await visitor.openToTheEnd()
  const writer = new Writer(visitor)
  await writer.begin()
  if (visitor.isOnPhone) await page.keyboard.press('Escape')
  await page.waitForLoadState('networkidle')
  await context.setOffline(true)

  const written = ['Over the #clouds', 'Coffee', 'Window seat']
  for (const text of written) {
    await writer.write(text)
    await page.keyboard.press('Escape')
    await writer.send()
    await expect(writer.card(text.split(' ')[0] ?? '')).toContainText(visitor.text('offline-status'))
  }
  await expect(page.getByRole('article')).toContainText(['Window seat', 'Coffee', 'clouds'])

  await writer.choose(writer.card('Coffee'), visitor.text('delete'))
  await page
    .getByRole('dialog')
    .getByRole('button', { name: visitor.text('delete'), exact: true })
    .click()
  await expect(writer.card('Coffee')).toHaveCount(0)
  await writer.choose(writer.card('Window'), visitor.text('edit'))
  await expect(writer.text).toBeFocused()
  await expect(writer.text).toHaveText('Window seat')
  await page.keyboard.type(', row 7')
  await writer.send()

  await context.setOffline(false)
  await expect(page.getByRole('article').filter({ hasText: visitor.text('offline-status') })).toHaveCount(0)
  await page.reload()
  await expect(page.getByRole('article')).toContainText(['Window seat, row 7', 'clouds'])
  await expect(page.getByRole('article')).toHaveCount(2)
  await writer.begin()
  await expect(writer.text).not.toContainText('seat')
})

test('a note that is uploaded while people are asked whether to delete it is deleted, and an open menu closes', async ({
  page,
  context,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await visitor.openToTheEnd()
  const writer = new Writer(visitor)
  await context.setOffline(true)
  await writer.write('Coffee')
  await writer.send()
  await writer.choose(writer.card('Coffee'), visitor.text('delete'))
  const uploaded = page.waitForResponse(/note\.update/)
  await context.setOffline(false)
  await uploaded
  await page
    .getByRole('dialog')
    .getByRole('button', { name: visitor.text('delete'), exact: true })
    .click()
  await expect(page.getByText('Coffee')).toHaveCount(0)

  await context.setOffline(true)
  await writer.write('Tea')
  await writer.send()
  await writer
    .card('Tea')
    .getByRole('button', { name: visitor.text('more'), exact: true })
    .click()
  await expect(page.getByRole('menu')).toBeVisible()
  await context.setOffline(false)
  await expect(page.getByRole('menu'), 'its commands would do nothing').toBeHidden()
})

test('a list that is written without a connection can be ticked at once', async ({
  page,
  context,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await visitor.openToTheEnd()
  const writer = new Writer(visitor)
  await writer.begin()
  await page.waitForLoadState('networkidle')
  await context.setOffline(true)
  await writer.write('[] Bread')
  await page.keyboard.press('Enter')
  await page.keyboard.type('Milk')
  await writer.send()
  const card = writer.card('Bread')
  await expect(card).toContainText(visitor.text('offline-status'))
  await card.getByRole('checkbox', { name: 'Milk' }).check()
  await context.setOffline(false)
  await expect(card).not.toContainText(visitor.text('offline-status'))
  await page.reload()
  await expect(card.getByRole('checkbox', { checked: true })).toHaveAccessibleName('Milk')
  await expect(page.getByRole('article')).toHaveCount(1)
})

test('what is ticked without a connection is saved once it is back, also if the page was closed @phone', async ({
  page,
  context,
  visitor,
  account,
}) => {
  await visitor.register(account)
  const id = await writeElsewhere(page, '- [ ] Bread\n- [ ] Milk\n- [ ] Butter')
  await page.goto('/')
  const task = (name: string) => page.getByRole('checkbox', { name })
  await task('Bread').check()
  await expect.poll(() => readElsewhere(page, id)).toContain('[x] Bread')
  await page.waitForLoadState('networkidle')

  await context.setOffline(true)
  await task('Milk').check()
  await expect(visitor.message('saved-offline')).toBeVisible()
  await task('Butter').check()
  await expect(task('Milk')).toBeChecked()
  await page.goto('about:blank')
  await context.setOffline(false)
  await page.goto('/')
  await expect(task('Butter')).toBeChecked()
  await expect.poll(() => readElsewhere(page, id)).toBe('- [x] Bread\n- [x] Milk\n- [x] Butter')
})
