import { expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { openEditor } from '../../testEditor.tsx'
import { link, runCommand } from '../../tools/toolbar/editorCommands.ts'
import { insertBlock } from '../../writing/blocks/insertBlock.ts'

const bar = page.getByRole('toolbar', { name: 'Toolbar' })
const button = (name: string) => bar.getByRole('button', { name, exact: true })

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

test('after a triple click, buttons change and show the selected line without the next one', async () => {
  await page.viewport(1000, 600)
  const { surface, markdown } = await openEditor('one\n\n- two')
  await surface.getByText('one').tripleClick()
  await expect.element(button('Bulleted list')).toHaveAttribute('aria-pressed', 'false')
  await button('Numbered list').click()
  expect(markdown()).toBe('1. one\n\n- two')
})

test('after a triple click, Tab indents the selected item without the next one', async () => {
  const { surface, markdown } = await openEditor('- one\n- two\n- three')
  await surface.getByText('two').tripleClick()
  await userEvent.keyboard('{Tab}')
  expect(markdown()).toBe('- one\n  - two\n- three')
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
  await expect.element(page.getByRole('menuitem', { name: 'Dark gray 4' })).toHaveFocus()
  await type('{Enter}')
  expect(markdown()).toBe('one <span style="color: #434343;">two</span>')
  // The selection begins with words that have none.
  await type('{Control>}a{/Control}')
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

test('the next letters go into the first cell of a table from the toolbar', async () => {
  await page.viewport(1000, 600)
  const { type, markdown } = await openEditor('')
  await button('Table').click()
  await page.getByRole('menuitem', { name: 'Table', exact: true }).click()
  await page.getByRole('menuitem', { name: '2 x 3 table' }).click()
  await type('Day{Tab}Tea')
  expect(markdown()).toContain('| Day | Tea |')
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

test('Alt+F10 leads to the toolbar of the selection or of the editor, and Escape back to the caret', async () => {
  await page.viewport(1000, 600)
  const { type, markdown } = await openEditor('one two')
  await expect.element(button('Emoji')).toBeVisible()
  await type('{ArrowLeft}{Alt>}{F10}{/Alt}')
  await expect.element(button('Emoji')).toHaveFocus()
  await type('{End}')
  await expect.element(button('More')).toHaveFocus()
  await type('{Escape}!')
  expect(markdown()).toBe('one tw!o')
  await type('{Shift>}{ArrowLeft>3/}{/Shift}')
  const beside = page.getByRole('toolbar', { name: 'Selected text' })
  await expect.element(beside).toBeVisible()
  await type('{Alt>}{F10}{/Alt}{ArrowRight}')
  await expect.element(beside.getByRole('button', { name: 'Bold' })).toHaveFocus()
  await type('{Enter}{ArrowRight}?')
  expect(markdown()).toBe('one **tw!?**<!---->o')
  await expect.element(beside).not.toBeInTheDocument()
})

test.each([
  { name: 'Table', content: '| a | b |\n| - | - |\n| c | d |' },
  { name: 'Columns', content: '<column_group>\n\n<column width="50%">\n\na\n\n</column>\n\n</column_group>' },
])('Alt+F10 leads to the buttons of $name, and Escape, Tab out of the text', async ({ name, content }) => {
  await page.viewport(1000, 600)
  const { type } = await openEditor(content, { beginning: 'written-or-start' }, (editor) => (
    <>
      {editor}
      <button type="button">Send</button>
    </>
  ))
  const beside = page.getByRole('toolbar', { name, exact: true })
  await expect.element(beside).toBeVisible()
  await type('{Alt>}{F10}{/Alt}{ArrowRight}')
  await expect.element(beside.getByRole('button').nth(1)).toHaveFocus()
  await type('{Escape}')
  await expect.element(page.getByRole('textbox')).toHaveFocus()
  await type('{Escape}{Tab}')
  await expect.element(page.getByRole('button', { name: 'Send' })).toHaveFocus()
})

test('an emoji is found and inserted at the caret by keyboard', async () => {
  await page.viewport(1000, 600)
  const { type, markdown } = await openEditor('one')
  await button('Emoji').click()
  await expect.element(page.getByPlaceholder('Search all emoji')).toHaveFocus()
  await type('rocket{Enter}!')
  expect(markdown()).toBe('one🚀!')
})

test('a callout starts with the emoji that was chosen last', async () => {
  // Other files' tests share the storage.
  onTestFinished(() => localStorage.clear())
  await page.viewport(1000, 600)
  const { editor, type, markdown } = await openEditor('<callout icon="x">\n\na\n\n</callout>')
  // Its tooltip covers the callout.
  await button('Emoji').hover()
  await expect.poll(() => document.querySelector('.toolbar-tooltip')).not.toBeNull()
  await page.getByRole('button', { name: 'Change the emoji' }).click()
  await type('rocket')
  await page.getByRole('button', { name: '🚀' }).click()
  expect(markdown()).toContain('<callout icon="🚀"')
  insertBlock(editor, 'callout')
  expect(markdown().match(/icon="🚀"/g)).toHaveLength(2)
})

test('an empty line with the caret shows a hint, unless it is the first one or an item', async () => {
  const { type } = await openEditor('one')
  const hints = () => [...document.querySelectorAll<HTMLElement>('[data-placeholder]')].length
  expect(hints()).toBe(0)
  await type('{Enter}')
  await expect.poll(hints).toBe(1)
  await type('- ')
  await expect.poll(hints).toBe(0)
})
