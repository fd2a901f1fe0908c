import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { holdBack } from '../feed/reading.ts'
import { openNote, openText } from './openNote.ts'
import { changeElsewhere, writeElsewhere } from './writing.ts'

test.beforeEach(({ visitor, account }) => visitor.register(account))

test('people who look at the history while editing in a dialog find the unsent words again', async ({
  page,
  visitor,
}) => {
  await writeElsewhere(page, 'Buy bread')
  await page.goto('/')
  await openNote(visitor, 'Buy bread')
  await page.keyboard.press('ControlOrMeta+End')
  await page.keyboard.type(' and honey')
  await page
    .getByRole('dialog')
    .getByRole('button', { name: visitor.text('more'), exact: true })
    .click()
  await page.getByRole('menuitem', { name: visitor.text('Note History') }).click()
  await visitor.button('back').click()
  await expect(openText(page)).toHaveText('Buy bread and honey')
  await expect(openText(page)).toBeFocused()
})

const article = (end: string) => `# Breakfast\n\n${'There is bread on the table. '.repeat(40)}\n\n${end}`

/** Opens an article with two versions, and writes its last line on. */
async function writeOn(visitor: Visitor, words: string) {
  const { page } = visitor
  const id = await writeElsewhere(page, article('Jam'))
  await changeElsewhere(page, { id, content: article('Butter') })
  await page.goto('/')
  await page.getByRole('link', { name: 'Breakfast' }).click()
  await expect(lastLine(page)).toHaveText('Butter')
  await edit(visitor)
  await page.keyboard.press('ControlOrMeta+End')
  await page.keyboard.type(words)
}

const lastLine = (page: Page) => openText(page).locator('p').last()

async function edit({ page, isOnPhone }: Visitor) {
  if (isOnPhone) await lastLine(page).click()
  else await page.keyboard.press('e')
  await expect(openText(page)).toBeFocused()
}

const historyOf = (page: Page) => page.locator('.note-history')

async function restore(visitor: Visitor, version: number) {
  const { page } = visitor
  await page
    .getByRole('dialog')
    .getByRole('button', { name: visitor.text('more'), exact: true })
    .and(page.locator(':not(.note-comments *)'))
    .click()
  await page.getByRole('menuitem', { name: visitor.text('Note History') }).click()
  const versions = historyOf(page).getByRole('list').getByRole('button')
  await versions.filter({ hasText: `${visitor.text('version')} ${version}` }).click()
  await historyOf(page)
    .getByRole('button', { name: visitor.text('history-restore-record') })
    .click()
}

test('an older version comes back into the open note, and unsent words are not lost', {
  tag: '@phone',
}, async ({ page, visitor }) => {
  await writeOn(visitor, ' and honey')
  await restore(visitor, 1)
  await expect(historyOf(page)).toBeHidden()
  await expect(lastLine(page)).toHaveText('Jam')
  await edit(visitor)
  await restore(visitor, 3)
  await expect(lastLine(page)).toHaveText('Butter and honey')
})

test('words that are typed while an older version comes back stay', async ({ page, visitor }) => {
  await writeOn(visitor, ' and honey')
  const restoring = await holdBack(page, /note\.restoreVersion/)
  await restore(visitor, 1)
  await historyOf(page)
    .getByRole('button', { name: visitor.text('back') })
    .click()
  await expect(openText(page)).toBeFocused()
  await page.keyboard.press('ControlOrMeta+End')
  await page.keyboard.type(' and tea')
  restoring.release()
  await expect(visitor.message('operation-success')).toBeVisible()
  await expect(lastLine(page)).toHaveText('Butter and honey and tea')
})
