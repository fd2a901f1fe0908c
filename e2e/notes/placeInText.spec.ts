import { expect, test } from '../accounts/journey.ts'
import { openText } from './openNote.ts'
import { writeElsewhere } from './writing.ts'

const book = Array.from(
  { length: 40 },
  (_, index) => `## Chapter ${index + 1}\n\n${'It rains all day on the harbour. '.repeat(12)}`,
).join('\n\n')

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  await writeElsewhere(page, `# The harbour\n\n${book}`)
  await page.goto('/')
  await expect(page.getByRole('link', { name: 'The harbour' })).toBeVisible()
})

test('a long text opens at the letter where somebody wrote last', async ({ page, visitor }) => {
  const open = () => page.getByRole('link', { name: 'The harbour' }).click()
  const text = openText(page)
  await open()
  await expect(text).toBeVisible()
  await page.keyboard.press('e')
  await expect(text).toBeFocused()
  await text.getByRole('heading', { name: 'Chapter 27' }).click()
  await page.keyboard.press('End')
  await page.keyboard.press('ArrowLeft')
  await page.keyboard.type('0')
  await page.keyboard.press('ControlOrMeta+Enter')
  await expect(text).toBeHidden()

  await page.reload()
  await open()
  await expect(text.getByRole('heading', { name: 'Chapter 207' })).toBeInViewport()
  await page.keyboard.press('e')
  await expect(text).toBeFocused()
  await page.keyboard.type('1')
  // At once: the editor reports the last letters only as it closes.
  await page.keyboard.press('Escape')
  await expect(visitor.message('kept-as-unsent')).toBeVisible()
  await page.getByRole('button', { name: visitor.text('unsent-words') }).click()
  await expect(text).toBeFocused()
  await page.keyboard.type('2')
  await expect(text.getByRole('heading', { name: 'Chapter 20127' })).toBeInViewport()
})

test('a search leads to the place of its words, and editing begins there', async ({ page, visitor }) => {
  await page.keyboard.press('ControlOrMeta+k')
  await page.getByRole('combobox', { name: visitor.text('global-search') }).fill('chapter 27')
  await page.getByRole('option', { name: 'The harbour' }).click()
  const heading = page.getByRole('heading', { name: 'Chapter 27' })
  await expect(heading).toBeInViewport()
  expect(await page.evaluate(() => String(getSelection()))).toBe('Chapter 27')
  await heading.dblclick()
  await expect(openText(page)).toBeFocused()
  await page.keyboard.type('!')
  await expect(openText(page).getByRole('heading', { name: 'Chapter 27!' })).toBeInViewport()
})

test('a search for words of a table leads to their row, also on its second page', async ({
  page,
  visitor,
}) => {
  const rows = Array.from({ length: 25 }, (_, row) => `| Room ${row} | ${row + 1} |`)
  await writeElsewhere(page, ['Plan', '', '| Place | Beds |', '| --- | --- |', ...rows].join('\n'))
  await page.keyboard.press('ControlOrMeta+k')
  // The second row has a "1" and a "2".
  await page.getByRole('combobox', { name: visitor.text('global-search') }).fill('room 12')
  await page.getByRole('option', { name: 'Plan' }).click()
  const cell = page.getByRole('cell', { name: 'Room 12' })
  await expect(cell).toBeInViewport()
  expect(await page.evaluate(() => String(getSelection()))).toBe('Room 12')
  await cell.dblclick()
  await expect(openText(page)).toBeFocused()
  await page.keyboard.type('!')
  await expect(openText(page).getByText('Room 12!')).toBeVisible()
})

test('a paragraph that is higher than the window opens at its first line, and a search at its words', async ({
  page,
  visitor,
}) => {
  await page.setViewportSize({ width: 640, height: 400 })
  const days = Array.from({ length: 120 }, (_, day) => `On day ${day} it rained.`).join(' ')
  await writeElsewhere(page, days)
  await page.goto('/')
  await page.getByRole('link', { name: 'On day 0' }).click()
  const top = () => openText(page).evaluate((text) => text.getBoundingClientRect().top)
  await expect.poll(top).toBeGreaterThan(0)
  await page.keyboard.press('Escape')
  await expect(openText(page)).toBeHidden()

  await page.keyboard.press('ControlOrMeta+k')
  await page.getByRole('combobox', { name: visitor.text('global-search') }).fill('day 117')
  await page.getByRole('option', { name: 'On day 0' }).click()
  const hit = () =>
    page.evaluate(() => {
      const selection = getSelection()
      return `${selection}` && selection?.getRangeAt(0).getBoundingClientRect().top
    })
  await expect.poll(hit).toBeGreaterThan(0)
  await expect.poll(hit).toBeLessThan(400)
})
