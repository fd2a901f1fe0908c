import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { Writer } from '../composer/Writer.ts'
import { holdBack } from '../feed/reading.ts'
import { openNote, openText } from '../notes/openNote.ts'
import { readElsewhere, writeElsewhere } from '../notes/writing.ts'

test.use({ serviceSettings: { hasDemoModel: true } })

const table = '| a | b |\n| --- | --- |\n| teh | dog |\n| adress | cat |'

test.beforeEach(({ visitor, account }) => visitor.register(account))

/** Opens a new note for writing, and returns its id. */
async function openNew(visitor: Visitor, content: string, text: string) {
  const id = await writeElsewhere(visitor.page, content)
  await visitor.page.goto('/')
  await openNote(visitor, text)
  return id
}

test('an illustration joins the note at the caret, and undo takes it away', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  const id = await openNew(visitor, 'Tomatoes like warm walls', 'Tomatoes')
  await page.keyboard.press('End')
  await page.keyboard.press('ControlOrMeta+j')
  await page.getByRole('option', { name: visitor.text('ai-editor-generate-illustration') }).click()
  await expect(visitor.message('image-inserted')).toBeVisible()
  await expect(openText(page).locator('img')).toBeVisible()
  await page.keyboard.press('ControlOrMeta+z')
  await expect(openText(page).locator('img')).toBeHidden()
  await page.keyboard.press('ControlOrMeta+Shift+z')
  await expect(openText(page).locator('img')).toBeVisible()
  await page.keyboard.press('ControlOrMeta+Enter')
  await expect.poll(() => readElsewhere(page, id)).toMatch(/^Tomatoes like warm walls\s+<?.*\/api\/file\//)
})

test('what the AI was asked for a note is there again after a reload, until people close its menu', async ({
  page,
  visitor,
}) => {
  await page.goto('/')
  await new Writer(visitor).write('Tomatoes like warm walls')
  const answering = await holdBack(page, /api\/ai\/command/)
  const wish = page.getByRole('combobox', { name: visitor.text('ai-editor-ask-anything') })
  await page.keyboard.press('ControlOrMeta+j')
  await wish.pressSequentially('Name some')
  await wish.press('Enter')
  await answering.asked
  await page.reload()
  await new Writer(visitor).begin()
  await page.keyboard.press('ControlOrMeta+j')
  await page.keyboard.type(' beans')
  await expect(wish).toHaveValue('Name some beans')
  await wish.press('Escape')
  await page.keyboard.press('ControlOrMeta+j')
  await expect(wish).toHaveValue('')
  await wish.press('Escape')

  await page.keyboard.press('ControlOrMeta+Shift+j')
  await visitor.field('generate-with-ai').pressSequentially('A poem')
  await page.reload()
  await new Writer(visitor).begin()
  await page.keyboard.press('ControlOrMeta+Shift+j')
  await expect(visitor.field('generate-with-ai')).toHaveValue('A poem')
})

test('a paragraph that begins with a space is in its note after a reload', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  await page.goto('/')
  await new Writer(visitor).write('Dear Ben,', ' the beans are up.')
  await expect(page.getByRole('combobox', { name: visitor.text('ai-editor-ask-anything') })).toBeFocused()
  await page.reload()
  const writer = new Writer(visitor)
  await writer.begin()
  await expect.poll(() => writer.storedText()).toContain('the beans are up.')
  await expect(writer.text).toHaveText(/Dear Ben,\s*the beans are up\./)
  await writer.send()
  await expect(writer.card('Dear Ben,')).toContainText('the beans are up.')
})

test('people who search while an illustration is drawn go on there', async ({ page, visitor }) => {
  await page.goto('/')
  await new Writer(visitor).write('Tomatoes like warm walls')
  const drawing = await holdBack(page, /api\/ai\/image/)
  await page.keyboard.press('ControlOrMeta+j')
  await page.getByRole('option', { name: visitor.text('ai-editor-generate-illustration') }).click()
  await drawing.asked
  await visitor.button('search').click()
  const search = page.getByRole('combobox', { name: visitor.text('global-search') })
  await search.fill('beans')
  drawing.release()
  await expect(visitor.message('image-inserted')).toBeVisible()
  await expect(search).toBeFocused()
})

test('an illustration for a closed editor stays among the files', async ({ page, visitor }) => {
  await openNew(visitor, 'Tomatoes like warm walls', 'Tomatoes')
  const closed = Promise.withResolvers<void>()
  await page.route('**/api/ai/image', async (route) => {
    await closed.promise
    await route.continue()
  })
  await page.keyboard.press('ControlOrMeta+j')
  await page.getByRole('option', { name: visitor.text('ai-editor-generate-illustration') }).click()
  await expect(page.getByText(visitor.text('generating-image'))).toBeVisible()
  await visitor.button('close').first().click()
  await expect(openText(page)).toBeHidden()
  closed.resolve()
  await expect(visitor.message('image-insert-unavailable')).toBeVisible()
  await page.goto('/resources')
  await expect(page.getByText('illustration').first()).toBeVisible()
})

test.describe('with an answer that fails', () => {
  test.use({ expectedErrors: [/api\/ai\/image/] })

  test('an illustration that fails after its editor was closed says why', async ({ page, visitor }) => {
    await openNew(visitor, 'Tomatoes like warm walls', 'Tomatoes')
    const closed = Promise.withResolvers<void>()
    await page.route('**/api/ai/image', async (route) => {
      await closed.promise
      await route.fulfill({ status: 502, json: { message: 'The painter is ill' } })
    })
    await page.keyboard.press('ControlOrMeta+j')
    await page.getByRole('option', { name: visitor.text('ai-editor-generate-illustration') }).click()
    await expect(page.getByText(visitor.text('generating-image'))).toBeVisible()
    await visitor.button('close').first().click()
    await expect(openText(page)).toBeHidden()
    closed.resolve()
    await expect(page.getByRole('listitem').filter({ hasText: 'The painter is ill' })).toBeVisible()
  })
})

test('the words in several cells are corrected together', async ({ page, visitor }) => {
  const id = await openNew(visitor, table, 'teh')
  await openText(page).getByText('teh').click()
  await page.keyboard.press('Home')
  await page.keyboard.press('Shift+ArrowDown')
  await page.keyboard.press('Shift+ArrowDown')
  await page.keyboard.press('ControlOrMeta+j')
  await page.getByRole('option', { name: visitor.text('ai-editor-fix-spelling-grammar') }).click()
  await visitor.button('accept').click()
  await expect(openText(page).getByRole('cell')).toHaveText(['the', 'dog', 'address', 'cat'])
  await page.keyboard.press('ControlOrMeta+z')
  await expect(openText(page).getByRole('cell')).toHaveText(['teh', 'dog', 'adress', 'cat'])
  await page.keyboard.press('ControlOrMeta+Enter')
  await expect(openText(page)).toBeHidden()
  expect(await readElsewhere(page, id)).toBe(table)
})

test('comments of the AI wait for a decision, and are no part of the note', async ({ page, visitor }) => {
  const id = await openNew(visitor, 'Tomatoes like warm walls', 'Tomatoes')
  const comment = async (decision: string) => {
    await page.keyboard.press('End')
    await page.keyboard.press('ControlOrMeta+j')
    await page.getByRole('option', { name: visitor.text('comment'), exact: true }).click()
    await expect(openText(page).locator('[data-comments]')).toHaveText('Tomatoes like warm walls')
    await visitor.button(decision).click()
  }
  await comment('reject')
  await expect(openText(page).locator('[data-comments]')).toHaveCount(0)
  await comment('accept')
  await openText(page).getByText('Tomatoes').click()
  await expect(page.getByText('A demo model has nothing to say about this.')).toBeVisible()
  await openText(page).press('End')
  await page.keyboard.type('!')
  await page.keyboard.press('ControlOrMeta+Enter')
  await expect.poll(() => readElsewhere(page, id)).toBe('Tomatoes like warm walls!')
  await openNote(visitor, 'Tomatoes like warm walls!')
  await expect(openText(page).locator('[data-comments]')).toHaveText('Tomatoes like warm walls')
})
