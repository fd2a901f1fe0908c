import { expect, test } from '../accounts/journey.ts'
import { Writer } from '../composer/Writer.ts'
import { writeElsewhere } from '../notes/writing.ts'

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  for (const text of ['Die ÄPFEL im Garten', 'Paint the fence', '- [ ] buy seeds'])
    await writeElsewhere(page, text)
  await page.goto('/', { waitUntil: 'networkidle' })
  await expect(page.getByRole('article')).toHaveCount(3)
})

test('a note is found by a word in its middle, and opened by keyboard alone', async ({ page, visitor }) => {
  // In an editor too, where the key makes a link of selected text.
  if (!visitor.isOnPhone) await page.locator('[data-slate-editor]').click()
  await page.keyboard.press('Control+k')
  const search = page.getByRole('combobox', { name: visitor.text('global-search') })
  await expect(search).toBeFocused()
  await search.fill('äpfe')
  await expect(page.getByRole('option')).toHaveText([/ÄPFEL/])
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/\/detail\?id=/)
  // The dialog's preview is an article too, until it has closed.
  await expect(page.getByRole('article')).toHaveText([/ÄPFEL/])
  await expect(page.getByRole('main')).toBeFocused()
  await page.goBack()
  await expect(page.getByRole('article')).toHaveCount(3)
})

test('the note whose title was typed stands above all later ones with the word', async ({
  page,
  visitor,
}) => {
  await writeElsewhere(page, '# Bread\n\nFlour and water')
  await Promise.all(Array.from({ length: 60 }, (_, day) => writeElsewhere(page, `Gingerbread, day ${day}`)))
  await page.keyboard.press('Control+k')
  await page.getByRole('combobox', { name: visitor.text('global-search') }).fill('bread')
  await expect(page.getByRole('option').first()).toHaveText(/Flour/)
})

test('a filter narrows the lists until it is reset', { tag: '@phone' }, async ({ page, visitor }) => {
  const header = page.getByRole('banner')
  const openTools = async () => {
    if (visitor.isOnPhone) await header.getByRole('button', { name: visitor.text('more') }).click()
  }
  const tool = (key: string) =>
    page.getByRole(visitor.isOnPhone ? 'menuitem' : 'button', { name: visitor.text(key) })
  await openTools()
  await tool('filter').click()
  const range = page.getByRole('button', { name: visitor.text('start-date') })
  await range.click()
  const name = new Date().toLocaleDateString('en', { dateStyle: 'full' })
  const today = page.getByRole('button', { name })
  await today.click()
  await today.click()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('button', { name: /(\d{4}-\d\d-\d\d).*\1/ })).toBeVisible()
  await page.getByLabel(visitor.text('has-todo')).check()
  await page.getByRole('button', { name: visitor.text('apply-filter') }).click()
  await expect(page.getByRole('article')).toHaveText([/buy seeds/])

  // The recycle bin shows all that "Select all" would delete there.
  await visitor.showSidebar()
  await page.getByRole('link', { name: visitor.text('trash') }).click()
  await expect(page.getByText(visitor.text('trash-empty'))).toBeVisible()
  await openTools()
  await expect(tool('search').first()).toBeVisible()
  await expect(tool('filter')).toHaveCount(0)
  await page.keyboard.press('Escape')
  await page.goBack()
  await expect(page.getByRole('article')).toHaveText([/buy seeds/])

  await visitor.showSidebar()
  await page
    .getByRole('link', { name: visitor.text('notes'), exact: true })
    .first()
    .click()
  await expect(page.getByText(visitor.text('no-note-matches-filter'))).toBeVisible()
  await visitor.button('reset').click()
  await page.goBack()
  await expect(page.getByRole('article')).toHaveCount(3)
})

test('a tag narrows the list until it is taken off', { tag: '@phone' }, async ({ page }) => {
  await writeElsewhere(page, 'Water the beans #garden/beds')
  await page.goto('/all')
  await page.getByRole('article').getByText('#garden/beds').click()
  await expect(page.getByRole('article')).toHaveCount(1)
  await page.getByRole('banner').getByRole('link', { name: 'beds' }).click()
  await expect(page.getByRole('article')).toHaveCount(4)
})

test('a new note shows although a filter would hide it', async ({ page, visitor }) => {
  await Promise.all(Array.from({ length: 12 }, (_, day) => writeElsewhere(page, `Day ${day}`)))
  await page.reload({ waitUntil: 'networkidle' })
  await page.getByText('Paint the fence').scrollIntoViewIfNeeded()
  await visitor.button('filter').click()
  await page.getByLabel(visitor.text('has-todo')).check()
  await visitor.button('apply-filter').click()
  await expect(page.getByRole('article')).toHaveText([/buy seeds/])
  const writer = new Writer(visitor)
  await writer.write('Water the herbs')
  await writer.send()
  await expect(page.getByRole('article').first()).toHaveText(/Water the herbs/)
  await expect(page.getByText('Water the herbs')).toBeInViewport()
})
