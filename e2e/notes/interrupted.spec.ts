import { expect, test } from '../accounts/journey.ts'
import { nameOf } from '../accounts/Visitor.ts'
import { placesOf } from './placesOf.ts'
import { noteStore, writeElsewhere } from './writing.ts'

test.beforeEach(({ visitor, account }) => visitor.register(account))

test('a return visit begins with the last notes, however slow the service is', async ({ page, context }) => {
  await writeElsewhere(page, 'Sow the beans')
  await page.goto('/')
  await expect.poll(() => placesOf(/beans/, context)).toEqual(['database'])
  await page.route(/note\.list/, () => {})
  await page.reload()
  await expect(page.getByText('Sow the beans')).toBeVisible()
})

test.describe(() => {
  test.use({ expectedErrors: [/status of 401/] })

  test('a session that ends in mid-sentence takes no word along', async ({
    page,
    context,
    visitor,
    account,
  }) => {
    await page.goto('/')
    const notes = await noteStore(page)
    await context.clearCookies()
    await notes.evaluate((notes) => {
      notes?.createContentStorage.save({ content: 'Dear Ben, I' })
      void notes?.upsertNote.call({ id: 'another', content: 'Changed' })
    })
    await visitor.signIn(account.email, account.password)
    await expect(visitor.userMenu(nameOf(account))).toBeVisible()
    const draft = await (await noteStore(page)).evaluate((notes) => notes?.createContentStorage.value)
    expect(draft).toEqual({ content: 'Dear Ben, I' })
  })
})
