import type { Locator } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { picture } from '../composer/picture.ts'
import { FileManager } from './FileManager.ts'

test('everything can be done by keyboard alone', async ({ page, visitor, account }) => {
  const files = new FileManager(visitor)
  const { keyboard } = page
  const press = async (...keys: string[]) => {
    for (const key of keys) await keyboard.press(key)
  }
  const isFocused = (place: Locator) => place.evaluate((element) => element === document.activeElement)
  const reach = async (place: Locator, key = 'Tab') => {
    await expect(place).toBeVisible()
    for (let count = 0; count < 60 && !(await isFocused(place)); count += 1) await press(key)
    await expect(place).toBeFocused()
  }
  const choose = async (command: string) => {
    await press('ContextMenu')
    await reach(page.getByRole('menuitem', { name: visitor.text(command), exact: true }), 'ArrowDown')
    await press('Enter')
  }

  await visitor.register(account)
  await page.goto('/resources')
  // Before the way there: the browser may open its own dialog if a key follows at once.
  const chooser = page.waitForEvent('filechooser')
  await reach(visitor.button('upload'))
  await press('Enter')
  await (await chooser).setFiles([picture('one.png'), picture('two.png'), picture('three.png')])
  await expect(page.getByRole('option')).toHaveCount(3)

  await reach(visitor.button('new-folder'))
  await press('Enter')
  await expect(page.getByRole('textbox', { name: visitor.text('rename') })).toBeFocused()
  await keyboard.type('Trip')
  await press('Enter')
  await expect(files.item('Trip')).toBeFocused()

  await press('ArrowRight', 'Space', 'ArrowRight', 'Space')
  await expect(files.selected).toHaveCount(2)
  await press('Control+x', 'ArrowLeft', 'ArrowLeft', 'Enter')
  await expect(page.getByText(visitor.text('folder-empty'))).toBeVisible()
  await press('Control+v')
  await expect(page.getByRole('option')).toHaveCount(2)

  await press('ArrowRight', 'Enter')
  await expect(page.getByRole('dialog').first()).toBeVisible()
  await press('Escape')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await press('ContextMenu')
  await expect(page.getByRole('menu')).toBeVisible()
  await press('Escape')
  await choose('rename')
  await keyboard.type('Beach')
  await press('Enter')
  await expect(files.item('Beach')).toBeFocused()

  await choose('delete')
  await reach(page.getByRole('dialog').getByRole('button', { name: visitor.text('delete'), exact: true }))
  await press('Enter')
  await expect(page.getByRole('option')).toHaveCount(1)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await press('ArrowRight')
  await expect(page.getByRole('option')).toBeFocused()
})
