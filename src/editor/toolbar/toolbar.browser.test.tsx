import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openEditor } from '../testEditor.tsx'
import { link, runCommand } from './editorCommands.ts'

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })

test('a button formats the selected text, shows it, and leaves the focus in the text', async () => {
  await page.viewport(1000, 600)
  const { type, markdown } = await openEditor('one two')
  await type('{Shift>}{ArrowLeft>3/}{/Shift}')
  await button('Bold').click()
  await expect.element(button('Bold')).toHaveAttribute('aria-pressed', 'true')
  await type('{ArrowRight}!')
  expect(markdown()).toBe('one **two!**')
  await button('Bulleted list').click()
  await type('{Enter}x')
  expect(markdown()).toBe('- one **two!**\n- **x**')
  await expect.element(button('Bulleted list')).toHaveAttribute('aria-pressed', 'true')
})

test('colours text, by pointer and by keyboard, and takes the colour away', async () => {
  await page.viewport(1000, 600)
  const { type, markdown } = await openEditor('one two')
  await type('{Shift>}{ArrowLeft>3/}{/Shift}')
  await button('Text color').click()
  await page.getByRole('menuitem', { name: 'Dark red 1' }).click()
  expect(markdown()).toBe('one <span style="color: #CC0000;">two</span>')
  await button('Text color').click()
  await expect.element(page.getByRole('menuitem', { name: 'Clear' })).toBeVisible()
  await type('{ArrowDown}{ArrowDown}{ArrowRight}')
  await expect.element(page.getByRole('menuitem', { name: 'Dark grey 4' })).toHaveFocus()
  await type('{Enter}')
  expect(markdown()).toBe('one <span style="color: #434343;">two</span>')
  await button('Text color').click()
  await page.getByRole('menuitem', { name: 'Clear' }).click()
  await type('{ArrowRight}!')
  expect(markdown()).toBe('one two!')
})

test('the next letters have the colour chosen at the caret', async () => {
  await page.viewport(1000, 600)
  const { type, markdown } = await openEditor('one')
  await button('Background color').click()
  await page.getByRole('menuitem', { name: 'Yellow', exact: true }).click()
  await type('two')
  expect(markdown()).toBe('one<span style="background-color: #FEFF00;">two</span>')
})

test('a link is made of the selected text, and Escape returns to it', async () => {
  await page.viewport(1000, 600)
  const { editor, type, markdown } = await openEditor('one **two**')
  await type('{Shift>}{ArrowLeft>3/}{/Shift}')
  runCommand(editor, link.run)
  const address = page.getByPlaceholder('Paste link')
  await expect.element(address).toHaveFocus()
  await expect.element(page.getByPlaceholder('Text to display')).toHaveValue('two')
  await type('{Escape}')
  await expect.element(address).not.toBeInTheDocument()
  runCommand(editor, link.run)
  await expect.element(address).toHaveFocus()
  await type('https://example.com/a{Enter}!')
  expect(markdown()).toBe('one **[two](https://example.com/a)**!')
})
