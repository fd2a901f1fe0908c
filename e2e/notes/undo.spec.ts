import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { choose } from '../feed/reading.ts'
import { touch } from '../feed/touch.ts'
import { askElsewhere, callElsewhere, writeElsewhere } from './writing.ts'

test.beforeEach(({ visitor, account }) => visitor.register(account))

const beans = (page: Page) => page.getByRole('article').filter({ hasText: 'beans' })
const inMenu = (command: string) => (visitor: Visitor) => choose(visitor, beans(visitor.page), command)

/** What people do in a list, and the message that says where the note is now. */
const moves: Record<string, [move: (visitor: Visitor) => Promise<unknown>, message: string]> = {
  'into the bin': [inMenu('trash-note'), 'now-in-trash'],
  'into the archive': [inMenu('archive'), 'note-archived'],
  'among the notes': [({ page }) => beans(page).locator('.note-type').click(), 'now-a-note'],
}
for (const [where, [move, message]] of Object.entries(moves)) {
  test(`a note that went ${where} is taken back`, async ({ page, visitor }) => {
    const id = await writeElsewhere(page, 'Sow the beans')
    const { updatedAt } = await askElsewhere(page, 'note.get', { id })
    await page.goto('/')
    await move(visitor)
    await expect(visitor.message(message)).toBeVisible()
    await expect(beans(page)).toBeHidden()
    await visitor.button('undo').click()
    await expect(beans(page)).toBeVisible()
    await expect(visitor.button('undo')).toBeHidden()
    expect(await askElsewhere(page, 'note.get', { id })).toMatchObject({ updatedAt })
  })
}

test('a note that was swiped away is taken back', { tag: '@phone-only' }, async ({ page, visitor }) => {
  await writeElsewhere(page, 'Sow the beans')
  const isReady = visitor.whenLoaded('SwipeGestures')
  await page.goto('/')
  await isReady
  await touch(beans(page), { moveBy: -140 })
  await page.getByRole('button', { name: visitor.text('delete'), exact: true }).click()
  await visitor.button('undo').tap()
  await expect(beans(page)).toBeVisible()
})

test('a shared note stays shared when its deletion is taken back, and is private when it leaves the bin', async ({
  page,
  visitor,
}) => {
  const id = await writeElsewhere(page, 'Sow the beans')
  await callElsewhere(page, 'note.shareNote', { id })
  await page.goto('/')
  await choose(visitor, beans(page), 'trash-note')
  await visitor.button('undo').click()
  await expect(beans(page)).toBeVisible()
  expect(await askElsewhere(page, 'note.get', { id })).toMatchObject({ trashed: false, isShare: true })
  await choose(visitor, beans(page), 'archive')
  await visitor.message('archived-still-shared').waitFor()
  await visitor.button('undo').click()

  await choose(visitor, beans(page), 'trash-note')
  await page.goto('/trash')
  await expect(beans(page)).toBeVisible()
  await expect(beans(page).getByLabel(visitor.text('shared'))).toBeHidden()
  await choose(visitor, beans(page), 'recovery')
  await visitor.message('restored-not-shared').waitFor()
  expect(await askElsewhere(page, 'note.get', { id })).toMatchObject({ trashed: false, isShare: false })
})

test('a note that was deleted in the archive goes back there, and several at once', async ({
  page,
  visitor,
}) => {
  for (const text of ['Sow the beans', 'Water the beans']) {
    await callElsewhere(page, 'note.archive', { id: await writeElsewhere(page, text) })
  }
  await page.goto('/archived')
  await choose(visitor, beans(page).filter({ hasText: 'Sow' }), 'trash-note')
  await expect(beans(page)).toHaveCount(1)
  await visitor.button('undo').click()
  await expect(beans(page)).toHaveCount(2)

  await choose(visitor, beans(page).first(), 'select-all')
  const bar = page.getByRole('region', { name: visitor.text('multiple-select') })
  await bar.getByRole('button', { name: visitor.text('recovery') }).click()
  await expect(beans(page)).toHaveCount(0)
  await visitor.button('undo').click()
  await expect(beans(page)).toHaveCount(2)
  expect((await askElsewhere(page, 'note.list', { archived: true })).items).toHaveLength(2)
})

test('a note that was deleted among the results of a search comes back there', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Sow the beans')
  await page.goto('/', { waitUntil: 'networkidle' })
  await page.keyboard.press('Control+k')
  const field = page.getByRole('combobox', { name: visitor.text('global-search') })
  await field.fill('beans')
  const hit = page.getByRole('option', { name: /beans/ })
  await hit.hover()
  await visitor.button('note-actions').click()
  await page.getByRole('menuitem', { name: visitor.text('delete') }).click()
  await expect(hit).toBeHidden()
  await expect(field).toBeFocused()
  await visitor.button('undo').click()
  await expect(hit).toBeVisible()
})
