import { expect, test } from 'vitest'
import { cdp, page, userEvent } from 'vitest/browser'
import { openEditor as open } from '../../testEditor.tsx'

/** Opens a note with room for the handles beside it, and waits for the tools, which load after the text. */
async function openEditor(content: string) {
  // On narrow screens the handle stands at the block with the caret.
  await page.viewport(1000, 600)
  const editor = await open(content, {}, (editor) => <div style={{ padding: 32 }}>{editor}</div>)
  await expect.poll(() => document.querySelector('.block-handles')).not.toBeNull()
  return editor
}

const field = page.getByRole('textbox', { name: /^Selected blocks/ })
const handle = page.getByRole('button', { name: 'Drag to move', exact: true })

test('a right click opens the menu of a block, unless its text has the caret', async () => {
  const editor = await openEditor('one\n\ntwo\n\nthree')
  await userEvent.click(page.getByText('two'), { button: 'right' })
  await userEvent.click(page.getByRole('menuitem', { name: 'Duplicate' }))
  expect(editor.markdown()).toBe('one\n\ntwo\n\ntwo\n\nthree')
  await expect.element(field).toHaveFocus()
  await editor.type('{Delete}')
  expect(editor.markdown()).toBe('one\n\ntwo\n\nthree')
  await editor.type(' more')
  expect(editor.markdown()).toBe('one\n\ntwo more\n\nthree')
  await userEvent.click(page.getByText('two more'), { button: 'right' })
  expect(page.getByRole('menu').elements()).toEqual([])
})

test('the menu key opens the menu of the browser, for the word at the caret', async () => {
  const editor = await openEditor('one\n\ntwo')
  const open = new MouseEvent('contextmenu', { bubbles: true, cancelable: true })
  editor.surface.first().element().dispatchEvent(open)
  expect(open.defaultPrevented).toBe(false)
})

test.each([
  ['Delete', '', 'one\n\nthree'],
  ['Duplicate', '{Control>}z{/Control}', 'one\n\ntwo\n\nthree'],
])(
  'after "%s" in the menu of a block and the keys "%s", letters go into the text',
  async (command, keys, text) => {
    const editor = await openEditor('one\n\ntwo\n\nthree')
    await userEvent.click(page.getByText('two'), { button: 'right' })
    await userEvent.click(page.getByRole('menuitem', { name: command }))
    await expect.element(page.getByRole('menu')).not.toBeInTheDocument()
    await editor.type(`${keys}!`)
    expect(editor.markdown()).toContain('!')
    expect(editor.markdown().replace('!', '')).toBe(text)
  },
)

test('Tab indents where somebody has clicked, though Escape was the last key', async () => {
  const editor = await openEditor('one\n\ntwo')
  await userEvent.click(page.getByText('two'), { button: 'right' })
  await editor.type('{Escape}{Escape}')
  await userEvent.click(page.getByText('one'))
  await editor.type('{Tab}')
  expect(editor.markdown()).toBe('<!-- layout {"indent":1} -->\n\none\n\ntwo')
})

test('a picture whose menu was only opened stays as it is, until somebody writes', async () => {
  const editor = await openEditor('one\n\n![a](/b)\n\ntwo')
  await userEvent.click(page.getByRole('img', { name: 'a' }), { button: 'right' })
  await expect.element(page.getByRole('menu')).toBeVisible()
  await editor.type('{Escape}')
  await expect.element(field).toHaveFocus()
  await editor.type('{Escape}')
  expect(editor.editor.children).toHaveLength(3)
  await editor.type('new')
  expect(editor.markdown()).toBe('one\n\n<img src="/b" alt="a" width="72%" />\n\nnew\n\ntwo')
})

test('Shift and the arrows take a block back that they have added, and Ctrl+A selects the text', async () => {
  const editor = await openEditor('one\n\ntwo\n\nthree\n\nfour')
  await userEvent.hover(page.getByText('two'))
  await userEvent.click(handle)
  await editor.type('{Shift>}{ArrowDown}{ArrowDown}{ArrowUp}{/Shift}{Delete}')
  expect(editor.markdown()).toBe('one\n\nfour')
  await userEvent.hover(page.getByText('four'))
  await userEvent.click(handle)
  await editor.type('{Control>}a{/Control}x')
  expect(editor.markdown()).toBe('x')
})

test.each([
  ['words of an input method', 'ni', '你'],
  ['signs typed with Alt', '', '@'],
])('%s go on in the selected block, too', async (_, composed, text) => {
  const editor = await openEditor('one\n\ntwo')
  await userEvent.hover(page.getByText('one'))
  await userEvent.click(handle)
  await expect.element(field).toHaveFocus()
  if (composed)
    await cdp().send('Input.imeSetComposition', { text: composed, selectionStart: 2, selectionEnd: 2 })
  await cdp().send('Input.insertText', { text })
  await editor.type('!')
  expect(editor.markdown()).toBe(`one${text}!\n\ntwo`)
})

test('the handle selects its block, and the keys act on it', async () => {
  const editor = await openEditor('one\n\ntwo\n\nthree')
  await userEvent.hover(page.getByText('one'))
  await userEvent.click(handle)
  await expect.element(field).toHaveFocus()
  await editor.type('{ArrowDown}{Backspace}')
  expect(editor.markdown()).toBe('one\n\nthree')
  await editor.type('{Control>}z{/Control}')
  expect(editor.markdown()).toBe('one\n\ntwo\n\nthree')
  await userEvent.hover(page.getByText('two'))
  await userEvent.click(handle)
  await editor.type(' more')
  expect(editor.markdown()).toBe('one\n\ntwo more\n\nthree')
})

test('a button of the toolbar changes the selected blocks, not the line with the caret', async () => {
  const editor = await openEditor('one\n\ntwo\n\nthree\n\nfour')
  await userEvent.click(page.getByText('one'))
  await userEvent.hover(page.getByText('two'))
  await handle.click()
  await expect.element(field).toHaveFocus()
  await editor.type('{Shift>}{ArrowDown}{/Shift}')
  await page.getByRole('toolbar', { name: 'Toolbar' }).getByRole('button', { name: 'Bulleted list' }).click()
  expect(editor.markdown()).toBe('one\n\n- two\n- three\n\nfour')
})

test('an emoji from the toolbar is written behind the selected blocks, and does not replace them', async () => {
  const editor = await openEditor('one\n\ntwo')
  await userEvent.click(page.getByText('one'))
  await userEvent.hover(page.getByText('two'))
  await handle.click()
  await expect.element(field).toHaveFocus()
  await page.getByRole('toolbar', { name: 'Toolbar' }).getByRole('button', { name: 'Emoji' }).click()
  await expect.element(page.getByPlaceholder('Search all emoji')).toHaveFocus()
  await editor.type('rocket{Enter}')
  expect(editor.markdown()).toBe('one\n\ntwo🚀')
})

test('the handle of a table row selects its cells, and the keys act on them', async () => {
  const editor = await openEditor('| a | b |\n| --- | --- |\n| c | d |')
  await userEvent.hover(page.getByText('d'))
  await userEvent.click(handle.nth(1))
  await editor.type('{Backspace}')
  expect(editor.markdown()).toMatch(/a \| b[^cd]+$/)
})

test('a closed toggle opens when the caret comes into it', async () => {
  const editor = await openEditor('')
  await editor.type('/toggle{Enter}Why')
  const button = page.getByRole('button', { name: 'Toggle' })
  await userEvent.click(button)
  await editor.type('{Enter}because')
  await expect.element(page.getByText('because')).toBeVisible()
  await userEvent.click(button)
  await expect.element(page.getByText('because')).not.toBeVisible()
  await editor.type('{Enter}after')
  expect(editor.editor.children.map(({ indent }) => indent)).toEqual([undefined, 1, undefined])
  editor.editor.tf.select([1], { edge: 'end' })
  await expect.element(page.getByText('because')).toBeVisible()
})

test('a day is chosen by keyboard', async () => {
  const editor = await openEditor('On <date value="2026-03-05"></date>')
  await editor.type('{ArrowLeft}{Enter}')
  await expect.element(page.getByRole('button', { name: /March 5, 2026/ })).toHaveFocus()
  await editor.type('{ArrowRight}{Enter}!')
  expect(editor.markdown()).toBe('On <date value="2026-03-06" />!')
})

test('on narrow screens the handle stays beside its block when the text above becomes shorter', async () => {
  await openEditor('one\n\ntwo')
  await page.viewport(390, 800)
  const [one, two] = [page.getByText('one').element(), page.getByText('two').element()]
  const above = one.closest('p')
  if (above) above.style.height = '300px'
  await userEvent.click(two)
  const distance = () =>
    Math.abs(handle.element().getBoundingClientRect().top - two.getBoundingClientRect().top)
  await expect.poll(distance).toBeLessThan(10)
  if (above) above.style.height = ''
  await expect.poll(distance).toBeLessThan(10)
  expect(two.getBoundingClientRect().top).toBeLessThan(200)
})
