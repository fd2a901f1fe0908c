import { expect, test } from '../accounts/journey.ts'
import { callElsewhere, deleteElsewhere, writeElsewhere } from '../notes/writing.ts'
import { choose } from './reading.ts'

test.beforeEach(({ visitor, account }) => visitor.register(account))

test('several notes are tagged and archived together', { tag: '@phone' }, async ({ page, visitor }) => {
  for (const text of ['Beans #garden', 'Roses', 'Tulips', 'Bread']) await writeElsewhere(page, text)
  await page.goto('/', { waitUntil: 'networkidle' })
  const card = (text: string) => page.getByRole('article').filter({ hasText: text })
  const bar = page.getByRole('region', { name: visitor.text('multiple-select') })

  await choose(visitor, card('Roses'), 'multiple-select')
  await page.getByRole('checkbox', { name: 'Tulips' }).click()
  await bar.getByRole('button', { name: visitor.text('add-tag') }).click()
  await page.getByRole('combobox', { name: visitor.text('select-a-tag') }).click()
  await page.getByRole('option', { name: 'garden' }).click()
  await page
    .getByRole('dialog')
    .getByRole('button', { name: visitor.text('save') })
    .click()
  await expect(card('#garden')).toHaveCount(3)
  await expect(bar).toBeHidden()
  await page.getByRole('button', { name: visitor.text('undo') }).click()
  await expect(card('#garden')).toHaveCount(1)

  await choose(visitor, card('Roses'), 'multiple-select')
  await page.getByRole('checkbox', { name: 'Tulips' }).click()
  await bar.getByRole('button', { name: visitor.text('archive') }).click()
  await expect(page.getByRole('article')).toHaveCount(2)
})

test('all notes come back from the trash together, also those that the list has yet to load', async ({
  page,
  visitor,
}) => {
  const texts = Array.from({ length: 50 }, (_, day) => `Roses, day ${day}`)
  const ids = await Promise.all(texts.map((text) => writeElsewhere(page, text)))
  await Promise.all(ids.map((id) => callElsewhere(page, 'note.trash', { id })))
  await page.goto('/trash', { waitUntil: 'networkidle' })
  await choose(visitor, page.getByRole('article').first(), 'select-all')
  const bar = page.getByRole('region', { name: visitor.text('multiple-select') })
  await expect(bar.getByRole('status')).toHaveText('50')
  await bar.getByRole('button', { name: visitor.text('recovery') }).click()
  await expect(page.getByText(visitor.text('trash-empty'))).toBeVisible()
})

test.describe(() => {
  test.use({ expectedErrors: [/ERR_INTERNET_DISCONNECTED/] })

  test('without a connection, "Select all" ends with the notes that are there, and says so', async ({
    page,
    context,
    visitor,
  }) => {
    await Promise.all(Array.from({ length: 30 }, (_, day) => writeElsewhere(page, `Roses, day ${day}`)))
    await page.goto('/', { waitUntil: 'networkidle' })
    const card = page.getByRole('article').first()
    await choose(visitor, card, 'multiple-select')
    await page.keyboard.press('Escape')
    await context.setOffline(true)
    // The list asks for its first notes again, which waits for the connection.
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange', { bubbles: true })))
    await choose(visitor, card, 'select-all')
    await expect(visitor.message('notes-not-loaded')).toBeVisible()
    const bar = page.getByRole('region', { name: visitor.text('multiple-select') })
    await expect(bar.getByRole('status')).toHaveText('20')
    await expect(bar.getByRole('button', { name: visitor.text('archive') })).toBeEnabled()
  })
})

test('what another device deletes is no longer selected', async ({ page, visitor }) => {
  const id = await writeElsewhere(page, 'Roses')
  await writeElsewhere(page, 'Tulips')
  await page.goto('/', { waitUntil: 'networkidle' })
  await choose(visitor, page.getByRole('article').filter({ hasText: 'Roses' }), 'multiple-select')
  await page.getByRole('checkbox', { name: 'Tulips' }).click()
  const count = page.getByRole('region', { name: visitor.text('multiple-select') }).getByRole('status')
  await expect(count).toHaveText('2')
  await deleteElsewhere(page, id)
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange', { bubbles: true })))
  await expect(count).toHaveText('1')
})

test('the notes that were changed can be taken back although another one failed', async ({
  page,
  visitor,
}) => {
  const [lost = ''] = await Promise.all(['Gone', 'One', 'Two'].map((text) => writeElsewhere(page, text)))
  await page.goto('/', { waitUntil: 'networkidle' })
  const cards = page.getByRole('article')
  await choose(visitor, cards.first(), 'select-all')
  await deleteElsewhere(page, lost)
  const bar = page.getByRole('region', { name: visitor.text('multiple-select') })
  await bar.getByRole('button', { name: visitor.text('archive') }).click()
  await expect(visitor.message('operation-failed')).toBeVisible()
  await visitor.button('undo').click()
  await expect(cards.filter({ hasText: /One|Two/ })).toHaveCount(2)
})

test('a selection ends with Escape, with Back and with its list, and the trash can be emptied', async ({
  page,
  visitor,
}) => {
  await writeElsewhere(page, 'Stays')
  await callElsewhere(page, 'note.trash', { id: await writeElsewhere(page, 'Goes') })
  await page.goto('/', { waitUntil: 'networkidle' })
  const bar = page.getByRole('region', { name: visitor.text('multiple-select') })
  await choose(visitor, page.getByRole('article'), 'multiple-select')
  await expect(bar).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(bar).toBeHidden()
  await choose(visitor, page.getByRole('article'), 'multiple-select')
  await page.goBack()
  await expect(bar).toBeHidden()
  await expect(page.getByRole('article')).toBeVisible()
  await choose(visitor, page.getByRole('article'), 'multiple-select')
  await visitor.showSidebar()
  await page.getByRole('link', { name: visitor.text('trash'), exact: true }).click()
  await expect(page.getByText('Goes')).toBeVisible()
  await expect(bar).toBeHidden()

  await visitor.button('empty-trash').click()
  await visitor.button('empty-notes-only').click()
  await expect(page.getByText('Goes')).toBeHidden()
  await page.goto('/')
  await expect(page.getByText('Stays')).toBeVisible()
})
