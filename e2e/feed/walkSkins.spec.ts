import { readFile } from 'node:fs/promises'
import { expect, test } from '../accounts/journey.ts'
import { callElsewhere, writeElsewhere } from '../notes/writing.ts'

test('the walk changes its skin, and a card of it is saved as a picture', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  const id = await writeElsewhere(page, 'A heron on the pier, and nobody else')
  await callElsewhere(page, 'note.update', {
    id,
    baseVersion: 1,
    createdAt: new Date(2026, 0, 3, 12).toISOString(),
  })
  await page.goto('/')
  await visitor.button('open-random-walk').click()
  const walk = page.getByRole('dialog', { name: visitor.text('random-walk') })
  await expect(walk.getByRole('heading', { name: visitor.text('random-walk-heading-memory') })).toBeVisible()

  await walk.getByRole('button', { name: visitor.text('memory-star-map') }).click()
  await page.getByRole('menuitemradio', { name: visitor.text('midnight-observatory') }).click()
  await expect(walk.getByRole('heading', { name: visitor.text('random-walk-heading-cosmos') })).toBeVisible()
  await walk.getByRole('button', { name: visitor.text('midnight-observatory') }).click()
  await expect(page.getByRole('menuitemradio', { name: visitor.text('midnight-observatory') })).toBeChecked()
  await page.goBack()
  await expect(page.getByRole('menuitemradio')).toHaveCount(0)

  await walk.getByRole('button', { name: visitor.text('save-as-image') }).click()
  const dialog = page.getByRole('dialog', { name: visitor.text('save-as-image') })
  await dialog.getByRole('button', { name: visitor.text('ticket-stub') }).click()
  const download = page.waitForEvent('download')
  await dialog.getByRole('button', { name: visitor.text('save-png') }).click()
  const file = await download
  expect(file.suggestedFilename()).toBe('quenzo-2026-01-03.png')
  const picture = await readFile(await file.path())
  expect(picture.toString('latin1', 1, 4)).toBe('PNG')
  expect(picture.readUInt32BE(16)).toBe(720)

  await page.goBack()
  await expect(dialog).toHaveCount(0)
  await expect(walk).toBeVisible()
})
