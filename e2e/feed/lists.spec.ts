import { expect, test } from '../accounts/journey.ts'
import { Writer } from '../composer/Writer.ts'
import { callElsewhere, writeElsewhere } from '../notes/writing.ts'
import { holdBack, readToEnd } from './reading.ts'

test.beforeEach(({ visitor, account }) => visitor.register(account))

for (const height of [400, 4000]) {
  test(`a list leads to its first note in a window ${height} pixels high`, async ({ page, visitor }) => {
    const width = page.viewportSize()?.width ?? 0
    await page.setViewportSize({ width, height })
    for (let day = 1; day <= 130; day++) await writeElsewhere(page, `Day ${day}${'\n\nIt rains.'.repeat(4)}`)
    await page.goto('/')
    await expect(page.getByText('Day 130', { exact: true })).toBeVisible()
    await readToEnd(visitor, 130)
    await expect(page.getByText('Day 1', { exact: true })).toBeVisible()
    // Only nearby cards are mounted.
    await expect.poll(() => page.getByRole('article').count()).toBeLessThan(height === 400 ? 40 : 80)
  })
}

test('notes that are selected right after another was sent stay so when the service answers', async ({
  page,
  visitor,
}) => {
  await writeElsewhere(page, 'Sow the beans')
  await page.goto('/all')
  const creating = await holdBack(page, /note\.create/)
  const writer = new Writer(visitor)
  await writer.write('Call Ben')
  await writer.send()
  await creating.asked
  await expect(page).toHaveURL('/')
  await writer.choose(writer.card('Sow the beans'), visitor.text('multiple-select'))
  const bar = page.getByRole('region', { name: visitor.text('multiple-select') })
  await expect(bar.getByRole('status')).toHaveText('1')
  const answer = page.waitForResponse(/note\.create/)
  creating.release()
  await (await answer).finished()
  await expect(writer.card('Call Ben')).toBeVisible()
  await expect(bar.getByRole('status')).toHaveText('1')
})

test('a tag shows its notes with those of the tags below it', async ({ page, visitor }) => {
  for (const text of ['Beans #garden/beds', 'Bread #kitchen', 'Roses #garden', 'Gardener #gardener']) {
    await writeElsewhere(page, text)
  }
  await page.goto('/')
  await visitor.showSidebar()
  await page.getByRole('treeitem', { name: 'garden', exact: true }).click()
  const notes = page.getByRole('article')
  await expect(notes).toHaveText([/Roses/, /Beans/])

  await notes.getByRole('link', { name: '#garden/beds' }).click()
  await expect(notes).toHaveText([/Beans/])

  // As another device left it before the tag was renamed.
  await page.goto('/all?tagPath=orchard')
  await expect(page.getByText(`#orchard: ${visitor.text('no-notes-found')}`)).toBeVisible()
})

test('a tag leads on to its notes when all of them are archived', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  for (const text of ['Tiles #kitchen/floor', 'Rent']) {
    await callElsewhere(page, 'note.archive', { id: await writeElsewhere(page, text), archived: true })
  }
  await page.goto('/')
  await visitor.showSidebar()
  await page.getByRole('treeitem', { name: 'kitchen', exact: true }).click()
  await expect(page.getByText(`#kitchen: ${visitor.text('archived')}`)).toBeVisible()
  await visitor.button('open').click()
  await expect(page.getByRole('article')).toHaveText([/Tiles/])
})

test.describe(() => {
  test.use({ expectedErrors: [/status of 500/] })

  test('notes that could not be loaded are not gone', async ({ page, visitor }) => {
    await writeElsewhere(page, 'Sow the beans')
    await page.route(/note\.list/, (route) => route.fulfill({ status: 500, json: {} }))
    await page.goto('/')
    await expect(page.getByRole('alert')).toHaveText(visitor.text('notes-not-loaded'), { timeout: 15_000 })
    await page.unroute(/note\.list/)
    await visitor.button('retry').click()
    await expect(page.getByText('Sow the beans')).toBeVisible()
  })
})

test.describe(() => {
  test.use({ expectedErrors: [/ERR_INTERNET_DISCONNECTED|Failed to fetch dynamically/] })

  test('a list that needs a connection says so, and comes with it', async ({ page, visitor, context }) => {
    await callElsewhere(page, 'note.trash', { id: await writeElsewhere(page, 'Old news') })
    await writeElsewhere(page, 'Sow the beans')
    await page.goto('/', { waitUntil: 'networkidle' })
    await visitor.showSidebar()
    const trash = page.getByRole('link', { name: visitor.text('trash'), exact: true })
    await expect(trash).toBeVisible()
    await context.setOffline(true)
    await trash.click()
    await expect(page.getByText(visitor.text('notes-not-loaded'))).toBeVisible()
    await context.setOffline(false)
    await expect(page.getByText('Old news')).toBeVisible()
  })
})
