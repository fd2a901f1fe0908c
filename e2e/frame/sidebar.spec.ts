import { expect, test } from '../accounts/journey.ts'
import { Visitor } from '../accounts/Visitor.ts'
import { Writer } from '../composer/Writer.ts'
import { holdBack } from '../feed/reading.ts'
import { askElsewhere, callElsewhere, changeElsewhere, writeElsewhere } from '../notes/writing.ts'

test.beforeEach(({ visitor, account }) => visitor.register(account))

test('the sidebar keeps the order that its user gives it', async ({ page, visitor }) => {
  const links = page
    .getByRole('navigation', { name: visitor.text('sidebar-customization') })
    .getByRole('link')
  await page.goto('/', { waitUntil: 'networkidle' })
  await visitor.showSidebar()
  const trash = visitor.text('trash')
  await expect(links.last()).toHaveText(trash)
  const order = [trash, ...(await links.allTextContents()).slice(0, -1)]
  // Earlier steps may be saved by requests of their own.
  const saved = page.waitForResponse((response) =>
    /"order":\["[^"]*trash"/.test(response.request().postData() ?? ''),
  )
  await page.getByRole('button', { name: `${trash} · ` }).focus()
  for (const _ of order.slice(1)) await page.keyboard.press('ArrowUp')
  await expect(links).toHaveText(order)
  await saved

  await page.reload()
  await visitor.showSidebar()
  await expect(links).toHaveText(order)
})

test('an entry is hidden and shown by its switch, which moves', async ({ page, visitor }) => {
  const link = page
    .getByRole('navigation', { name: visitor.text('sidebar-customization') })
    .getByRole('link', { name: visitor.text('trash'), exact: true })
  await page.goto('/settings?tab=sidebar', { waitUntil: 'networkidle' })
  const entries = page.getByRole('dialog').getByRole('switch')
  const trash = entries.and(page.getByLabel(visitor.text('trash'), { exact: true })).first()
  await expect(trash).toBeChecked()
  await trash.click()
  await expect(trash).not.toBeChecked()
  await expect(link).toBeHidden()
  await trash.click()
  await expect(trash).toBeChecked()
  const apps = entries.and(page.getByLabel(visitor.text('plugin-marketplace'), { exact: true })).first()
  await expect(apps).toBeDisabled()
})

async function chooseForTag(visitor: Visitor, name: string, command: string) {
  const { page } = visitor
  await page.getByRole('treeitem', { name }).hover()
  await page.getByRole('button', { name: `${visitor.text('more')}: ${name}` }).click()
  await page.getByRole('menuitem', { name: visitor.text(command) }).click()
}

async function renameTag(visitor: Visitor, name: string, newName: string) {
  const { page } = visitor
  await chooseForTag(visitor, name, 'update-name')
  await page.getByRole('textbox', { name: visitor.text('update-tag-name') }).fill(newName)
  await page.keyboard.press('Enter')
}

test('the notes of a tag follow its new name', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Plan for the #garden')
  await writeElsewhere(page, 'Call Ben')
  await page.goto('/')
  await visitor.showSidebar()
  // As tags are written elsewhere, with the blank that phone keyboards add.
  await renameTag(visitor, 'garden', '#balcony ')
  await expect(page.getByText('Plan for the #balcony')).toBeVisible()

  await visitor.showSidebar()
  await page.getByRole('treeitem', { name: 'balcony' }).click()
  await expect(page.getByText('Call Ben')).toBeHidden()
  await expect(page.getByText('Plan for the #balcony')).toBeVisible()
})

test('a renamed tag does not come back with words that are not sent yet', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writeElsewhere(page, 'Plan for the #garden')
  await page.goto('/')
  await writer.write('Buy seeds for the #garden today')
  const other = new Writer(new Visitor(await page.context().newPage(), 'en'))
  await other.page.goto('/')
  await other.write('Weed the #garden today')
  await page.bringToFront()
  await renameTag(visitor, 'garden', 'balcony')
  await expect(writer.text).toHaveText('Buy seeds for the #balcony today')
  await expect(other.text).toHaveText('Weed the #balcony today')
  await writer.text.click()
  await writer.send()
  await expect(writer.card('Buy seeds for the #balcony today')).toBeVisible()
  await expect(page.getByRole('treeitem')).toHaveText(['balcony'])
})

test('Back leads past the list that a tag had under its old name', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Plan for the #garden')
  await writeElsewhere(page, 'Call Ben #family')
  await page.goto('/')
  await page.getByRole('link', { name: visitor.text('notes'), exact: true }).click()
  await page.getByRole('treeitem', { name: 'garden' }).click()
  const notes = page.getByRole('article')
  await expect(notes).toHaveText([/Plan/])
  await renameTag(visitor, 'garden', 'balcony')
  await expect(notes).toHaveCount(2)
  await page.goBack()
  await expect(page).toHaveURL('/')
  await expect(notes).toHaveCount(2)

  // The list of another tag is still there.
  await page.getByRole('treeitem', { name: 'family' }).click()
  await expect(notes).toHaveText([/Call/])
  await renameTag(visitor, 'balcony', 'terrace')
  await expect(notes).toHaveCount(2)
  await page.goBack()
  await expect(notes).toHaveText([/Call/])
})

test('a tag that was renamed elsewhere has its new name once the window is shown again', async ({
  page,
  visitor,
}) => {
  const id = await writeElsewhere(page, 'Plan for the #garden')
  await page.goto('/')
  await visitor.showSidebar()
  await expect(page.getByRole('treeitem')).toHaveText(['garden'])
  await changeElsewhere(page, { id, content: 'Plan for the #balcony' })
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange', { bubbles: true })))
  await expect(page.getByRole('treeitem')).toHaveText(['balcony'])
})

test('people who have gone on while a tag is being deleted stay there', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Plan for the #garden')
  await page.goto('/')
  const deletion = await holdBack(page, /tag\.delete/)
  await chooseForTag(visitor, 'garden', 'delete-only-tag')
  await page
    .getByRole('dialog')
    .getByRole('button', { name: visitor.text('delete-only-tag') })
    .click()
  await deletion.asked
  await page.getByRole('link', { name: visitor.text('notes'), exact: true }).click()
  await expect(page).toHaveURL('/notes')
  deletion.release()
  await expect(page.getByRole('treeitem')).toHaveCount(0)
  await page.waitForTimeout(300)
  await expect(page).toHaveURL('/notes')
})

test.describe('without a connection', () => {
  test.use({ expectedErrors: [/tag\.rename/] })

  test('a tag that could not be renamed keeps its list, and its new name waits in the form', async ({
    page,
    visitor,
  }) => {
    await writeElsewhere(page, 'Plan for the #garden')
    await page.goto('/all?tagPath=garden')
    await page.route(/tag\.rename/, (route) => route.abort())
    await renameTag(visitor, 'garden', 'balcony')
    await expect(page.locator('.overlay-toast')).toHaveCount(1)
    await expect(page).toHaveURL('/all?tagPath=garden')
    await expect(page.getByRole('textbox', { name: visitor.text('update-tag-name') })).toHaveValue('balcony')
    await page.unroute(/tag\.rename/)
    // Busy until the tags are reloaded.
    await visitor.button('save').click()
    await expect(page.getByRole('article')).toHaveText([/Plan for the #balcony/])
    await expect(page.getByRole('dialog')).toHaveCount(0)
  })
})

test.describe('elsewhere', () => {
  test.use({ expectedErrors: [/tag\.rename/] })

  test('a tag that was deleted on another device is not said to be renamed', async ({ page, visitor }) => {
    await writeElsewhere(page, 'Plan for the #garden')
    await page.goto('/')
    await visitor.showSidebar()
    await expect(page.getByRole('treeitem')).toHaveText(['garden'])
    const [{ id }] = await askElsewhere(page, 'tag.tree')
    await callElsewhere(page, 'tag.delete', { id })
    await renameTag(visitor, 'garden', 'balcony')
    await expect(page.getByText('This tag does not exist.')).toBeVisible()
  })
})

test('a collapsed sidebar comes back by its button, also for who points first', async ({ page, visitor }) => {
  await page.goto('/')
  const collapse = visitor.button('collapse-sidebar')
  const show = visitor.button('show-sidebar')
  const notes = page.getByRole('link', { name: visitor.text('notes'), exact: true })
  const whole = { ratio: 1 }
  await collapse.click()
  await page.mouse.move(900, 500)
  await expect(notes).not.toBeInViewport(whole)

  await show.hover()
  await expect(notes).toBeInViewport(whole)
  await show.click()
  await expect(collapse).toBeFocused()

  await page.keyboard.press('Enter')
  await page.mouse.click(900, 500)
  await expect(notes).not.toBeInViewport(whole)
  await show.focus()
  await expect(notes).toBeInViewport(whole)
  await page.keyboard.press('Enter')
  await expect(collapse).toBeFocused()
})

test.describe('by finger', () => {
  test.use({ hasTouch: true })

  test('a collapsed sidebar leaves the page free at once, and after each choice', async ({
    page,
    visitor,
  }) => {
    await page.goto('/')
    const notes = page.getByRole('link', { name: visitor.text('notes'), exact: true })
    await visitor.button('collapse-sidebar').tap()
    await expect(notes).not.toBeInViewport({ ratio: 1 })
    await page.touchscreen.tap(5, 400)
    await notes.tap()
    await expect(page).toHaveURL('/notes')
    await expect(notes).not.toBeInViewport({ ratio: 1 })
  })
})
