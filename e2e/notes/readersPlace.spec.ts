import { expect, test } from '../accounts/journey.ts'
import { Writer } from '../composer/Writer.ts'
import { callElsewhere, writeElsewhere } from './writing.ts'

test('who goes back to a list finds it where they left it', async ({ page, visitor, account }) => {
  await visitor.register(account)
  for (let day = 1; day <= 40; day += 1)
    await writeElsewhere(page, `Day ${day}\n\n${'It rains. '.repeat(day)}`)
  await callElsewhere(page, 'note.trash', { id: await writeElsewhere(page, 'Old news') })
  const note = page.getByText('Day 21', { exact: true })
  async function readOn() {
    await page.goto('/')
    await expect(async () => {
      await page.getByRole('article').last().scrollIntoViewIfNeeded()
      await expect(note).toBeVisible({ timeout: 300 })
    }).toPass()
    await note.scrollIntoViewIfNeeded()
  }
  async function openTrash() {
    await visitor.showSidebar()
    await page.getByRole('link', { name: visitor.text('trash'), exact: true }).click()
    await expect(page.getByText('Old news')).toBeVisible()
  }

  await readOn()
  await openTrash()
  await page.goBack()
  await expect(note).toBeInViewport()

  // A timeline loads its code first, and card heights are unknown after a reload.
  await callElsewhere(page, 'config.set', { key: 'singleColumnGrouping', value: 'day' })
  await callElsewhere(page, 'config.set', { key: 'largeDeviceCardColumns', value: 1 })
  await readOn()
  await openTrash()
  await page.reload()
  await page.goBack()
  await expect(page.getByText('Day 40', { exact: true })).toBeAttached()
  await expect(page.getByText('Day 40', { exact: true })).not.toBeInViewport()
})

test('who sends a note sees it, however far they have read', { tag: '@phone' }, async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  for (let day = 1; day <= 20; day += 1)
    await writeElsewhere(page, `Day ${day}\n\n${'It rains. '.repeat(40)}`)
  await page.goto('/')
  const writer = new Writer(visitor)
  const old = writer.card('Day 6')
  await old.scrollIntoViewIfNeeded()
  await expect(old).toBeInViewport()
  // Others wait until the reader goes back.
  await writeElsewhere(page, 'From elsewhere')

  await writer.write('The sun shines')
  await writer.send()
  await expect(writer.card('The sun shines')).toBeInViewport()
})
