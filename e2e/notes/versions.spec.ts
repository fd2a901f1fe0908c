import { expect, test } from '../accounts/journey.ts'
import { openNote, openText } from './openNote.ts'
import { changeElsewhere, writeElsewhere } from './writing.ts'

test.beforeEach(({ visitor, account }) => visitor.register(account))

test('who looks at the history while editing in a dialog finds the unsent words again', async ({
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

test('an older version comes back into the open note, and unsent words are not lost', {
  tag: '@phone',
}, async ({ page, visitor }) => {
  const id = await writeElsewhere(page, article('Jam'))
  await changeElsewhere(page, { id, content: article('Butter') })
  await page.goto('/')
  await page.getByRole('link', { name: 'Breakfast' }).click()
  const lastLine = openText(page).locator('p').last()
  await expect(lastLine).toHaveText('Butter')
  const edit = async () => {
    if (visitor.isOnPhone) await lastLine.click()
    else await page.keyboard.press('e')
    await expect(openText(page)).toBeFocused()
  }
  await edit()
  await page.keyboard.press('ControlOrMeta+End')
  await page.keyboard.type(' and honey')

  const history = page.locator('.note-history')
  async function restore(version: number) {
    await page
      .getByRole('dialog')
      .getByRole('button', { name: visitor.text('more'), exact: true })
      .and(page.locator(':not(.note-comments *)'))
      .click()
    await page.getByRole('menuitem', { name: visitor.text('Note History') }).click()
    const versions = history.getByRole('list').getByRole('button')
    await versions.filter({ hasText: `${visitor.text('version')} ${version}` }).click()
    await history.getByRole('button', { name: visitor.text('history-restore-record') }).click()
    await expect(history).toBeHidden()
  }
  await restore(1)
  await expect(lastLine).toHaveText('Jam')
  await edit()
  await restore(3)
  await expect(lastLine).toHaveText('Butter and honey')
})
