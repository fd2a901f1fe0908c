import type { Locator, Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { changeElsewhere, readElsewhere, writeElsewhere } from './writing.ts'

const paragraph = 'The beans go in once the nights are mild, and not a day before that. '.repeat(9)
const article = `# The garden\n\n${['Soil', 'Seeds', 'Water'].map((part) => `## ${part}\n\n${paragraph}`).join('\n\n')}`

const cardOf = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text })

/** The editor in the dialog, not the composer of the feed. */
const openText = (page: Page) => page.getByRole('dialog').locator('[data-slate-editor]')

async function chooseInMenu(visitor: Visitor, card: Locator, command: string) {
  await card.getByRole('button', { name: visitor.text('more'), exact: true }).click()
  await visitor.page.getByRole('menuitem', { name: visitor.text(command), exact: true }).click()
}

async function edit(visitor: Visitor, card: Locator) {
  if (visitor.isOnPhone) await chooseInMenu(visitor, card, 'edit')
  else await card.getByText('Buy').dblclick()
}

test.beforeEach(({ visitor, account }) => visitor.register(account))

/** A button of the editor itself: the comments below the text have some of the same name. */
const editorButton = (visitor: Visitor, key: string) =>
  visitor.page
    .getByRole('dialog')
    .getByRole('button', { name: visitor.text(key) })
    .and(visitor.page.locator(':not(.note-comments *)'))

test('a note is edited from its card, in its newest form', { tag: '@phone' }, async ({ page, visitor }) => {
  const id = await writeElsewhere(page, 'Buy bread')
  await page.goto('/')
  const card = cardOf(page, 'Buy bread')
  await expect(card).toBeVisible()
  await changeElsewhere(page, { id, content: 'Buy bread and butter' })
  await edit(visitor, card)
  await expect(openText(page)).toHaveText('Buy bread and butter')
  await expect(openText(page)).toBeFocused()
  await page.keyboard.type(', and jam')
  await page.keyboard.press('ControlOrMeta+Enter')
  await expect(openText(page)).toBeHidden()
  await page.reload()
  await expect(cardOf(page, 'Buy bread and butter, and jam')).toBeVisible()
})

const printedPages = async (page: Page) =>
  (await page.pdf()).toString('latin1').match(/\/Type\s*\/Page\b/g)?.length

test('all of an open note is printed, without the page around it', async ({ page, visitor }) => {
  const wideTable = `${'| km/h '.repeat(20)}|\n${'|---'.repeat(20)}|`
  const id = await writeElsewhere(page, [paragraph, wideTable, ...Array(100).fill(paragraph)].join('\n\n'))
  const card = cardOf(page, 'The beans')
  for (const open of [
    () => card.getByText('The beans').first().dblclick(),
    () => chooseInMenu(visitor, card, 'edit'),
  ]) {
    await page.goto('/')
    await open()
    await expect(openText(page)).toContainText('The beans')
    await page.emulateMedia({ media: 'print' })
    await expect(card).toBeHidden()
    await expect(visitor.button('close').first()).toBeHidden()
    await expect(page.locator(':root'), 'paper is white').toHaveCSS('color-scheme', 'light')
    expect(await printedPages(page)).toBeGreaterThan(10)
    const table = await openText(page).getByRole('table').boundingBox()
    const text = await openText(page).boundingBox()
    expect(table?.width, 'all columns are on the paper').toBeLessThanOrEqual(text?.width ?? 0)
    await page.emulateMedia({ media: 'screen' })
  }

  await page.goto(`/detail?id=${id}`)
  await expect(card).toContainText('The beans')
  await page.emulateMedia({ media: 'print' })
  await expect(visitor.button('back')).toBeHidden()
  expect(await printedPages(page)).toBeGreaterThan(10)
})

test('a table that is wider than the text is shown whole where there is room beside it', async ({ page }) => {
  await page.setViewportSize({ width: 1366, height: 700 })
  const months = ['January', 'February', 'March', 'April', 'May', 'June', 'July', 'Sum']
  const table = `| ${months.join(' | ')} |\n${'| --- '.repeat(months.length)}|`
  // Behind the first group of blocks: the others cut off what is beside them.
  const days = Array.from({ length: 9 }, (_, day) => `Day ${day}`)
  await writeElsewhere(page, [...days, table, ...Array<string>(20).fill(paragraph)].join('\n\n'))
  await page.goto('/')
  await cardOf(page, 'Day 0').getByText('Day 0').last().dblclick()
  for (const name of ['January', 'Sum']) {
    await expect(openText(page).getByRole('columnheader', { name })).toBeInViewport({ ratio: 1 })
  }
})

test('words typed while a note is still loading are kept', { tag: '@phone' }, async ({ page, visitor }) => {
  const id = await writeElsewhere(page, 'Buy bread')
  await page.goto('/')
  const { promise: isLoaded, resolve: load } = Promise.withResolvers<void>()
  await page.route(/note\.get/, async (route) => {
    await isLoaded
    await route.continue()
  })
  await edit(visitor, cardOf(page, 'Buy bread'))
  await expect(openText(page)).toBeFocused()
  await page.keyboard.type(' and butter')
  load()
  await page.keyboard.type(', and jam')
  await page.keyboard.press('ControlOrMeta+Enter')
  await expect(openText(page)).toBeHidden()
  expect(await readElsewhere(page, id)).toBe('Buy bread and butter, and jam')
})

test('an article is read and edited on the whole screen', { tag: '@phone' }, async ({ page, visitor }) => {
  await writeElsewhere(page, article)
  await page.goto('/')
  await page.getByRole('link', { name: 'The garden' }).click()
  const text = openText(page)
  await expect(text.getByRole('heading', { name: 'Water' })).toBeAttached()
  if (!visitor.isOnPhone) {
    await expect(text).toHaveAttribute('contenteditable', 'false')
    await page.keyboard.press('e')
  }
  await text.getByRole('heading', { name: 'Soil' }).click()
  await page.keyboard.press('End')
  await page.keyboard.type(' and worms')
  await page.goBack()
  await expect(text).toBeHidden()
  await page.getByRole('link', { name: 'The garden' }).click()
  await editorButton(visitor, 'send').click()
  await expect(text).toBeHidden()
  await page.reload()
  await page.getByRole('link', { name: 'The garden' }).click()
  await expect(text.getByRole('heading', { name: 'Soil and worms' })).toBeVisible()
})

test('a link in an article opens its note without loading the page anew', async ({ page }) => {
  const id = await writeElsewhere(page, 'Compost')
  await writeElsewhere(page, `${article}\n\n[Read on](/detail?id=${id})`)
  await page.goto('/')
  let loads = 0
  page.on('load', () => {
    loads += 1
  })
  await page.getByRole('link', { name: 'The garden' }).click()
  await openText(page).getByRole('link', { name: 'Read on' }).click()
  await expect(page).toHaveURL(/detail/)
  await expect(page.getByText('Compost')).toBeVisible()
  await expect(openText(page)).toBeHidden()
  expect(loads).toBe(0)
})

test('the words that somebody reads stay where they are when editing begins', async ({ page, visitor }) => {
  await writeElsewhere(
    page,
    Array.from({ length: 60 }, (_, day) => `## Day ${day}\n\n${paragraph}`).join('\n\n'),
  )
  await page.goto('/')
  // Some covers show the title, too.
  await cardOf(page, 'Day 0').getByRole('heading').dblclick()
  const heading = openText(page).getByRole('heading', { name: 'Day 30' })
  await heading.evaluate((element) => element.scrollIntoView())
  const place = async () => Math.round((await heading.boundingBox())?.y ?? 0)
  const before = await place()
  await page.keyboard.press('e')
  await expect(openText(page)).toBeFocused()
  await expect(editorButton(visitor, 'send')).toBeVisible()
  await expect.poll(async () => Math.abs((await place()) - before)).toBeLessThan(20)
})

test('the outline leads to a heading, where there is room for it', async ({ page, visitor }) => {
  await page.setViewportSize({ width: 1296, height: 500 })
  await writeElsewhere(page, article)
  await page.goto('/')
  const open = () => page.getByRole('link', { name: 'The garden' }).click()
  await open()
  const outline = page.getByRole('complementary', { name: visitor.text('outline') })
  await expect(openText(page)).toBeVisible()
  await outline.getByRole('button').click()
  const entry = outline.getByRole('button', { name: 'Water' })
  await entry.click()
  await expect(openText(page).getByRole('heading', { name: 'Water' })).toBeInViewport()
  await expect(entry).toHaveAttribute('aria-current', 'true')

  await page.setViewportSize({ width: 1295, height: 500 })
  await expect(outline).toBeHidden()
  await page.setViewportSize({ width: 1296, height: 500 })
  await page.keyboard.press('Escape')
  await open()
  await expect(entry).toBeVisible()
  await openText(page).click()
  await expect(entry).toBeHidden()
})

test('Back closes one layer after another, and stays on the page', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  await writeElsewhere(page, article)
  await page.goto('/all')
  await page.getByRole('link', { name: 'The garden' }).click()
  const text = openText(page)
  await expect(text).toBeVisible()
  if (!visitor.isOnPhone) await page.keyboard.press('e')
  await editorButton(visitor, 'upload-file').click()
  const menu = page.getByRole('menu')
  await expect(menu).toBeVisible()
  await page.goBack()
  await expect(menu).toBeHidden()
  await expect(text).toBeVisible()
  await page.goBack()
  await expect(text).toBeHidden()
  expect(new URL(page.url()).pathname).toBe('/all')
})

test('a note gets another date, and in the end it is deleted for good', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Buy bread')
  await page.goto('/')
  const card = cardOf(page, 'Buy bread')
  await card.getByRole('button', { name: /^\d{4}-\d\d-\d\d$/ }).click()
  await visitor.field('created-at').fill('2021-03-04T05:06:07')
  await visitor.button('save').click()
  await expect(card.getByText('2021-03-04')).toBeVisible()

  await chooseInMenu(visitor, card, 'trash-note')
  await expect(card).toBeHidden()
  await page.goto('/trash')
  await chooseInMenu(visitor, card, 'delete')
  await visitor.button('delete-note-and-resources').click()
  await expect(card).toBeHidden()
  // A closing dialog calls history.back(), which would abort the reload.
  await expect(page.getByRole('dialog')).toBeHidden()
  await page.reload()
  await expect(page.getByText(visitor.text('trash-empty'))).toBeVisible()
})

test('after a note was edited, the keyboard acts on its card', async ({ page, visitor }) => {
  for (const text of ['Call Ben', 'Sow the beans']) await writeElsewhere(page, text)
  await page.goto('/')
  const menuOf = (text: string) =>
    cardOf(page, text).getByRole('button', { name: visitor.text('more'), exact: true })
  await menuOf('Ben').click()
  await expect(page.getByRole('menu')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(menuOf('Ben')).toBeFocused()
  await cardOf(page, 'beans').getByText('beans').dblclick()
  await expect(openText(page)).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(menuOf('beans')).toBeFocused()
})
